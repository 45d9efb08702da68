#pragma once

#include "engine/math/color.h"
#include "meta/screens/cards/card_figures.h"
#include "sim/data/rows/item_quality.h"

// In place of what the holders show. That of the buffs is hidden without any.
void ShowCardFigures(const CardFigures& figures, Object& lineHolder, Object& buffHolder);

// Brighter than elsewhere, for it stands against the dark.
Color BrightQualityColor(ItemQuality quality);
