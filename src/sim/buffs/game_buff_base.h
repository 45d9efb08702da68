#pragma once

#include <string>

#include "sim/data/rows/buff_rows.h"

class Configurator;

// A unit that buffs can help: a soldier group or a tower. Without a key it stands for no unit.
struct FightUnit {
    int64_t playerId = 0;
    std::string key;
    std::string tag_1, tag_2;
    std::string extraTag;  // Given to all units of that key in this match, or "".

    bool HaveBondTag(const std::string& tag) const {
        return !tag.empty() && (tag == tag_1 || tag == tag_2 || tag == extraTag);
    }
};

// A buff that is active in a match. Its kind and its values stand in a row of its owner's table.
struct GameBuffBase {
    int UniqueId = 0;  // From 1 on.
    int64_t PlayerId = 0;
    Fix ActiveTime;          // When it was added.
    Fix UpdateTime;          // When it was added, until a unit's own copy starts counting anew.
    bool Destroyed = false;  // Has ended and goes with the next buff tick.
    int BuffId = 0;          // The row.
    std::string Target;      // For units: "all", a unit's key or a tag.
    int ConfigId = -1;       // The enemy wave that ends it, or -1.
    int ParentId = 0;        // The buff that added it after a wave, and with which it ends, or 0.
    std::string Tag;         // That an "add_extra_tag" gives.

    const GameBuffConfig* config = nullptr;

    GameBuffType Type() const { return config->type; }

    // The fields of the row's parameters.
    const std::string& Text(int field) const { return config->Text(field); }
    Fix Number(int field) const { return config->Number(field); }
    int Integer(int field) const { return config->Integer(field); }

    bool IsBuffForTarget(const FightUnit& unit) const;

    RECORD(GameBuffBase, UniqueId, PlayerId, ActiveTime, UpdateTime, Destroyed, BuffId, Target, ConfigId, ParentId, Tag)
};

// The further weapons that a row of buffs gives a unit: the attack of one, and how many at a time. Else both are 0.
struct BuffWeaponAttr {
    int attack = 0, count = 0;
    bool operator==(const BuffWeaponAttr&) const = default;
};
BuffWeaponAttr GetBuffWeaponAttr(const Configurator& tables, int buffId);
