#pragma once

#include <string>
#include <string_view>

#include "sim/buffs/buff_container.h"
#include "view/texts/buff_descriptions.h"
#include "view/texts/unit_attributes.h"

struct SoldierConfig;

class SoldierDescriptions {
public:
    // Uses the app's tables.
    explicit SoldierDescriptions(const Scope& app);
    // Uses a player's tables in a match. `helping` are the buffs of the described group.
    SoldierDescriptions(const Scope& app, const Configurator& tablesOfPlayer, BuffContainer helping = {},
                        UnitCounts counts = {});

    // A line on the group, one on its attack, and one for each buff of the level.
    std::string GetSoldierDescription(const SoldierConfig& soldier, std::string_view prefix) const;

    // Compares the attack with the level below. The first level has the same text as in GetSoldierDescription.
    std::string GetSoldierUpgradeDescription(const SoldierConfig& soldier, std::string_view prefix) const;

private:
    // `below` is the level to compare with, or null.
    std::string GroupAndAttack(const SoldierConfig& soldier, std::string_view prefix, const SoldierConfig* below) const;

    const Localization& _texts;
    const Configurator& _tables;
    BuffDescriptions _buffs;
    BuffContainer _helping;
    UnitCounts _counts;
};
