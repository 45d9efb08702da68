#pragma once

#include <string>
#include <string_view>

#include "engine/base/scope.h"
#include "view/texts/unit_attributes.h"

class Configurator;
class Localization;
struct EndlessBuffConfig;
struct GameBuffBase;
struct GameBuffConfig;
struct LeaderBuffConfig;

struct GameBuffDescriptionParam {
    float Ratio = 1;          // Scales the numbers.
    std::string FightUnit;    // A unit or a tag, in place of the row's own target.
    std::string ExtraTag;     // What a "bondparam" shows.
    bool HasFigures = false;  // What becomes of the unit's damage stands beside it.
    AttackBoons Attack;       // Of the unit, for the strikes that the buff adds.
};

// Says what a game buff does.
class BuffDescriptions {
public:
    using Options = GameBuffDescriptionParam;

    // By the app's tables, or by those that a player has in a match.
    explicit BuffDescriptions(const Scope& app);
    BuffDescriptions(const Scope& app, const Configurator& tablesOfPlayer);

    std::string GetGameBuffDescriptionByConfig(const GameBuffConfig& config, const Options& options = {}) const;

    // Empty for an unknown id.
    std::string GetGameBuffDescriptionById(int id, const Options& options = {}) const;

    // Describes a match's buff for the unit that it was given to. `boons` are what else helps that unit's attacks.
    std::string GetDescription(const GameBuffBase& buff, const AttackBoons& boons = {}) const;

    // A line for each of its buffs, unless it has a text of its own.
    std::string GetLeaderBuffDesc(const LeaderBuffConfig& config) const;

    // What an endless run's buff does for the unit that it is bought for; empty: for all.
    std::string GetEndlessBuffDesc(const EndlessBuffConfig& config, const std::string& unit) const;

    // One placeholder. An unknown type leaves the content as it is.
    std::string GetStringFormatByLocParamType(std::string_view type, std::string_view content,
                                              const Options& options = {}) const;

    // Of "all", "unit", a tag, a soldier group or a tower; else empty.
    std::string GetBuffUnitName(std::string_view target) const;

    // "0" for an unknown weapon.
    std::string GetWeaponAtk(int weaponId, const AttackBoons& boons = {}) const;

    // "+20%" in the language's words.
    std::string GetPercentageStringAddValue(float value) const;

private:
    const Localization& _texts;
    const Configurator& _appTables;
    const Configurator& _tables;
    int _nesting = 0;  // Within the descriptions of so many other buffs.
};
