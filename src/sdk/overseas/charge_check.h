#pragma once
#include "sdk/overseas/charge_config.h"

// For whoever edits the charge lists of a store that has one for each country: tells the log what is wrong in
// them.

// Each list by itself, and against the one before it.
void validCharges(const std::vector<RVChargeConfigGroup> &groups);
// Each against the scene's own list.
void compareToKLDPayConfig(const std::vector<RVChargeConfigGroup> &groups);
// Writes them as "oppo_charge.json" into the app's folder, for the store's own pages.
void exportCharges(const std::vector<RVChargeConfigGroup> &groups);
