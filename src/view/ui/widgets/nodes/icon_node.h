#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/ui/paint/sprite.h"
#include "sim/data/rows/account_rows.h"

// Any small thing of the game as a tile shows it: what it is called and looks like, and what a tap on it tells.
struct IconNode {
    enum class Style { Card, Badge, Square };

    std::string name;
    SpriteRef icon;
    std::string tips;
    Style style = Style::Card;
    AchievementType type = AchievementType::MAP;  // Its kind.

    // Opens more than the tips: a card, a hero. False where there is no such screen.
    std::function<bool(Scope& scope)> showMore;
};

IconNode MapIconNode(Scope& scope, std::string_view key);
IconNode GameBuffIconNode(Scope& scope, int id);
IconNode LeaderBuffIconNode(Scope& scope, int id);
IconNode SoldierIconNode(Scope& scope, const std::string& key);  // Or a tower.
IconNode HeroIconNode(Scope& scope, int id);
IconNode EnemyIconNode(Scope& scope, std::string_view group);
IconNode BuildingIconNode(Scope& scope, int id);

// Shows in the menu what there is to know of a node: its own screen, or else its tips.
void ShowTipsView(Scope& scope, const IconNode& node);
