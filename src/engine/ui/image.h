#pragma once
#include "engine/draw/painter.h"
#include "engine/ui/sprite.h"
#include "engine/ui/widget.h"

// A sprite in its rectangle. The theme's own surfaces are the sprites "window", "panel", "well", "bar",
// "notice", "veil", "white", "chosen", "dot", "knob", "check", "button", "button-main", "button-danger",
// "button-next" and "quality-1" to "quality-6", the frames of goods.
class Image final : public Graphic {
public:
    Sprite sprite() const { return sprite_; }
    void setSprite(Sprite sprite);
    void setNativeSize();
    static bool isSurface(const std::string &sprite); // one of the theme's own
    bool isButton() const;                            // it looks as its control feels

    float fillAmount() const { return fillAmount_; }
    void setFillAmount(float amount); // held within 0 to 1

    bool blocksPointer() const override { return blocksPointer_; }
    bool isEmpty() const override { return !sprite_; }
    void paint(Painter &painter) const override;
    float preferredWidth() const override;
    float preferredHeight(float width) const override;

    COMMON_FIELDS(sprite_, color_, fill_, fillAmount_, material_, blocksPointer_)

private:
    Sprite sprite_;
    PictureLook::Fill fill_ = PictureLook::Fill::None;
    float fillAmount_ = 1;
    bool blocksPointer_ = true;
};

// A picture that code made or loaded.
class RawImage final : public Graphic {
public:
    const std::shared_ptr<const Picture> &texture() const { return texture_; }
    void setTexture(std::shared_ptr<const Picture> texture);
    Rect part{0, 0, 1, 1}; // of the texture
    bool blocksPointer() const override { return true; }
    void paint(Painter &painter) const override;

    COMMON_FIELDS(texture_, color_, part, material_)

private:
    std::shared_ptr<const Picture> texture_;
};

bool parseField(std::string_view text, std::shared_ptr<const Picture> &value); // the path of a PNG
void formatField(const std::shared_ptr<const Picture> &, std::string &out);
bool parseField(std::string_view text, PictureLook::Fill &value); // "FromLeft", or its number
void formatField(PictureLook::Fill value, std::string &out);
