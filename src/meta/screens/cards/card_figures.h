#pragma once

#include <string>
#include <vector>

#include "engine/base/scope.h"
#include "sim/core/match_setup.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"

// What a card does for its unit or building, in the numbers of the player's next match.
struct CardFigures {
    struct Line {  // As a PresetCardDetailItem takes it.
        std::string key, text;
        PresetCardDetailItem::ItemType type = PresetCardDetailItem::ItemType::Attribute;
    };
    std::vector<Line> lines;
    std::string buffs;  // A line for each.
};
CardFigures GetCardFigures(Scope& scope, const CardItemData& card);

// What of a card's figures has changed since that level. Of the buffs, only those of a building.
CardFigures GetCardChanges(Scope& scope, const CardItemData& card, int levelBefore);
