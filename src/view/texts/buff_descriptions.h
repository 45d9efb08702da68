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
    float Ratio = 1;          // Scales the "ps", "rate" and "addvalue" placeholders.
    std::string FightUnit;    // Replaces the row's own target.
    std::string ExtraTag;     // The tag that a "bondparam" placeholder shows.
    bool HasFigures = false;  // The caller shows the damage itself, so an attack buff's text omits "rounded down".
    AttackBoons Attack;       // The unit's attack buffs. They also strengthen a weapon that this buff adds.
};

class BuffDescriptions {
public:
    using Options = GameBuffDescriptionParam;

    // Without `tablesOfPlayer`, uses the app's tables.
    explicit BuffDescriptions(const Scope& app);
    BuffDescriptions(const Scope& app, const Configurator& tablesOfPlayer);

    std::string GetGameBuffDescriptionByConfig(const GameBuffConfig& config, const Options& options = {}) const;

    // Empty for an unknown id.
    std::string GetGameBuffDescriptionById(int id, const Options& options = {}) const;

    // Describes an active buff of a match. `boons` are the attack buffs of the unit that has it.
    std::string GetDescription(const GameBuffBase& buff, const AttackBoons& boons = {}) const;

    // The buff's own text if it has one; otherwise one line for each of its game buffs.
    std::string GetLeaderBuffDesc(const LeaderBuffConfig& config) const;

    // Describes an endless run's buff for `unit`. If `unit` is empty, names the buff's own targets.
    std::string GetEndlessBuffDesc(const EndlessBuffConfig& config, const std::string& unit) const;

    // Fills in one placeholder. An unknown type returns `content` unchanged.
    std::string GetStringFormatByLocParamType(std::string_view type, std::string_view content,
                                              const Options& options = {}) const;

    // Returns the displayed name of a buff's target, which is "all", "unit", a tag, or the key of a soldier group or
    // tower. Returns "" for any other target.
    std::string GetBuffUnitName(std::string_view target) const;

    // Returns the weapon's damage with these boons, or "0" for an unknown weapon.
    std::string GetWeaponAtk(int weaponId, const AttackBoons& boons = {}) const;

    // "+20%", in the chosen language.
    std::string GetPercentageStringAddValue(float value) const;

private:
    const Localization& _texts;
    const Configurator& _appTables;
    const Configurator& _tables;
    int _nesting = 0;  // How many other buff descriptions enclose this one.
};
