#pragma once
#include <iterator>
#include <string_view>

// The layers that have a name. Rays, cameras and colliders choose among them by bits: 1 << Layer::Enemy.
struct Layer {
    enum {
        Default = 0,
        Ui = 5,
        Passing = 8,
        Enemy = 9,
        Player = 10,
        OnlyWall = 11,
        Scene = 12,
        CloseCamera = 13,
        Glow = 14
    };

    // -1 when there is none of that name.
    static constexpr int named(std::string_view name)
    {
        constexpr struct {
            std::string_view name;
            int layer;
        } names[] = {{"Default", Default}, {"UI", Ui},
                     {"Passing", Passing}, {"Enemy", Enemy},
                     {"Player", Player},   {"OnlyWall", OnlyWall},
                     {"Scene", Scene},     {"CloseCamera", CloseCamera},
                     {"Glow", Glow}};
        for (const auto &row : names)
            if (row.name == name)
                return row.layer;
        return -1;
    }
};
