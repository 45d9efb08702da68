#pragma once

#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "sim/core/match_setup.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"

// The values of a card's unit or building, as text.
struct CardFigures {
    struct Line {  // What a PresetCardDetailItem shows.
        std::string key, text;
        PresetCardDetailItem::ItemType type = PresetCardDetailItem::ItemType::Attribute;
    };
    std::vector<Line> lines;
    std::string buffs;  // One line per buff.
};
CardFigures GetCardFigures(Scope& scope, const CardItemData& card);

// The figures that have changed since `levelBefore`. For a building's card, also all its buffs, changed or not.
CardFigures GetCardChanges(Scope& scope, const CardItemData& card, int levelBefore);
