// Gives the text beside it a gradient on each line, an outline and a shadow.
#pragma once
#include "engine/ui/text.h"

class SetFontColor final : public TextEffect {
public:
    bool isGradient = false;
    Color topColor, bottomColor{0, 0, 0};
    bool isOutLine = false;
    Color outLineColor{0, 0, 0};
    Vec2 outLineDistance{1, -1};
    bool isShadow = false;
    Color shadowColor{0, 0, 0};
    Vec2 shadowDistance{1, -1};

    void shown() override; // a text with a gradient is drawn as a whole
    void change(TextMesh &triangles) override;
    FIELDS(isGradient, topColor, bottomColor, isOutLine, outLineColor, outLineDistance, isShadow, shadowColor,
           shadowDistance)

private:
    void Gradient(TextMesh &mesh) const;
    void OutLine(TextMesh &mesh) const;
    void Shadow(TextMesh &mesh) const;
};
