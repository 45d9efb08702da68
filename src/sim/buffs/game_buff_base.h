#pragma once

#include <string>

#include "sim/data/rows/buff_rows.h"

class Configurator;

// A soldier group or a tower that buffs can apply to.
struct FightUnit {
    int64_t playerId = 0;
    std::string key;  // If the key is empty, no buff applies.
    std::string tag_1, tag_2;
    std::string extraTag;  // A third tag, gained in this match. Empty if there is none.

    bool HaveBondTag(const std::string& tag) const {
        return !tag.empty() && (tag == tag_1 || tag == tag_2 || tag == extraTag);
    }
};

// An active buff of a match. Its type and its parameters are in a row of the player's table.
struct GameBuffBase {
    int UniqueId = 0;  // Counts from 1. Negative if the buff only exists in a preview.
    int64_t PlayerId = 0;
    Fix ActiveTime;
    Fix UpdateTime;          // In a unit's copy of the buff: when the unit got it or last triggered it.
    bool Destroyed = false;  // The buff has ended. The next OnFixedUpdate removes it.
    int BuffId = 0;          // The id of the buff's row.
    std::string Target;      // The units that the buff changes or adds: "all", a unit's key or a tag. Can be empty.
    // The buff ends when all enemies of the wave with this id have been created. -1 for other buffs.
    int ConfigId = -1;
    // The UniqueId of the buff that added this one, or 0. If the parent ends, this buff ends too.
    int ParentId = 0;
    std::string Tag;  // The tag that an "add_extra_tag" buff adds.

    const GameBuffConfig* config = nullptr;

    GameBuffType Type() const { return config->type; }

    // The fields of the row's `param`.
    const std::string& Text(int field) const { return config->Text(field); }
    Fix Number(int field) const { return config->Number(field); }
    int Integer(int field) const { return config->Integer(field); }

    bool IsBuffForTarget(const FightUnit& unit) const;

    RECORD(GameBuffBase, UniqueId, PlayerId, ActiveTime, UpdateTime, Destroyed, BuffId, Target, ConfigId, ParentId, Tag)
};

// The extra weapons that a buff gives to a unit.
struct BuffWeaponAttr {
    int attack = 0, count = 0;
    bool operator==(const BuffWeaponAttr&) const = default;
};
BuffWeaponAttr GetBuffWeaponAttr(const Configurator& tables, int buffId);
