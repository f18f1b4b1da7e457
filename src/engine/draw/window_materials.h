#pragma once
#include "engine/draw/painter.h"
#include <string_view>

// What the windows of a place are made of: its panels, and the frames of its pop-ups.
struct WindowMaterial {
    enum Grain { Wood, Cloth, Stone };

    std::string_view place;
    Grain grain;
    Color color;

    static const WindowMaterial &of(std::string_view place); // wood, where none is named

    void weave() const; // makes the grain and the drawings, which takes a while at its first use

    // Lays the grain over a surface, in the same size whatever the area's.
    void paintGrain(Painter &painter, const Rect &area, float radius, float strength = 1) const;
};

// A faint sea chart, for a sheet of paper that is large enough to look bare.
void paintChart(Painter &painter, const Rect &area, float radius);

// The pattern of a fine tablecloth.
void paintDamask(Painter &painter, const Rect &area, float radius);
