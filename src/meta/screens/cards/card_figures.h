#pragma once

#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "sim/core/match_setup.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"

// What a card does for its unit or building, in the numbers of the player's next match.
struct CardFigures {
    struct Line {  // The arguments of a PresetCardDetailItem.
        std::string key, text;
        PresetCardDetailItem::ItemType type = PresetCardDetailItem::ItemType::Attribute;
    };
    std::vector<Line> lines;
    std::string buffs;  // One line per buff.
};
CardFigures GetCardFigures(Scope& scope, const CardItemData& card);

// The figures that have changed since `levelBefore`. For a building's card, also all buffs of the building.
CardFigures GetCardChanges(Scope& scope, const CardItemData& card, int levelBefore);
