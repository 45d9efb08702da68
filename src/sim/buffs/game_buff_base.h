#pragma once

#include <string>

#include "sim/data/rows/buff_rows.h"

class Configurator;

// A unit that buffs can apply to: a soldier group or a tower. An empty key means that there is no unit.
struct FightUnit {
    int64_t playerId = 0;
    std::string key;
    std::string tag_1, tag_2;
    std::string extraTag;  // A tag that all units with this key got in this match, or "".

    bool HaveBondTag(const std::string& tag) const {
        return !tag.empty() && (tag == tag_1 || tag == tag_2 || tag == extraTag);
    }
};

// An active buff of a match. Its type and its parameters are in a row of the player's table.
struct GameBuffBase {
    int UniqueId = 0;  // Counts from 1. Negative in a preview.
    int64_t PlayerId = 0;
    Fix ActiveTime;
    Fix UpdateTime;          // In a unit's own copy: when the unit got the buff or last triggered it.
    bool Destroyed = false;  // The buff has ended. The next OnFixedUpdate removes it.
    int BuffId = 0;          // The id of the buff's row.
    std::string Target;      // The units that the buff changes or adds: "all", a unit's key or a tag. Can be empty.
    // The buff ends when all enemies of the wave with this id have been created. -1 for other buffs.
    int ConfigId = -1;
    // The UniqueId of the buff that added this one after a wave, or 0. If the parent ends, this buff ends too.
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

// The attack and the number of the extra weapons that a buff gives to a unit. Both are 0 for other buffs.
struct BuffWeaponAttr {
    int attack = 0, count = 0;
    bool operator==(const BuffWeaponAttr&) const = default;
};
BuffWeaponAttr GetBuffWeaponAttr(const Configurator& tables, int buffId);
