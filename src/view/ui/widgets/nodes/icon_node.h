#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "engine/ui/paint/sprite.h"
#include "sim/data/rows/account_rows.h"

// The icon, name and tips of a thing in the game, such as a map, a hero or a building.
struct IconNode {
    enum class Style { Card, Badge, Square };

    std::string name;
    SpriteRef icon;
    std::string tips;
    Style style = Style::Card;
    AchievementType type = AchievementType::MAP;

    // Opens the thing's own screen. If it returns false, the player sees the tips instead.
    std::function<bool(Scope& scope)> showMore;
};

IconNode MapIconNode(Scope& scope, std::string_view key);
IconNode GameBuffIconNode(Scope& scope, int id);
IconNode LeaderBuffIconNode(Scope& scope, int id);
IconNode SoldierIconNode(Scope& scope, const std::string& key);  // Also for towers.
IconNode HeroIconNode(Scope& scope, int id);
IconNode EnemyIconNode(Scope& scope, std::string_view group);
IconNode BuildingIconNode(Scope& scope, int id);

// Opens the node's own screen, such as a hero's. If it has none, shows its tips.
void ShowTipsView(Scope& scope, const IconNode& node);
