// What the equipment window hands to its pop-ups. Each inherits its own.
#pragma once
#include <functional>
#include <memory>

struct EquipmentData;

struct EquipBreakArgs {
    static inline std::shared_ptr<EquipmentData> mainEquipment;
    static inline std::function<void()> onSuccess; // when the player has seen the new piece

    static void OnShow(std::shared_ptr<EquipmentData> piece, std::function<void()> then)
    {
        mainEquipment = std::move(piece);
        onSuccess = std::move(then);
    }
};

struct EquipRemouldArgs {
    static inline std::shared_ptr<EquipmentData> equip;
    static inline std::function<void()> onClose;

    static void OnShow(std::shared_ptr<EquipmentData> piece, std::function<void()> then)
    {
        equip = std::move(piece);
        onClose = std::move(then);
    }
};

struct EquipUpgradeArgs {
    static inline std::shared_ptr<EquipmentData> equip;
    static inline bool type = false; // it succeeded

    static void OnShow(std::shared_ptr<EquipmentData> piece, bool isSuccess)
    {
        equip = std::move(piece);
        type = isSuccess;
    }
};
