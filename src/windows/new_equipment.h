#pragma once

struct EquipmentData;

// Puts a piece into the notice of TipsWindow, which knows no tables.
void drawNewEquipment(const EquipmentData &piece);
