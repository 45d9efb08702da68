#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/record.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/game_buff_type.h"
#include "sim/data/rows/item_quality.h"
#include "sim/math/fix.h"

// A field of a buff's parameters. `number` is null if the field is no number, `integer` if it is no integer.
struct BuffValue {
    std::optional<Fix> number;
    std::optional<int> integer;

    static BuffValue Parse(std::string_view field);
};

struct GameBuffConfig {
    int id = 0;
    std::string buff_key;
    std::string param;              // Separated by commas. The fields depend on the kind of buff.
    Fix life_time = Fix(-1);        // In seconds. -1: permanent.
    std::string loc_key = "empty";  // The description's key. "empty": the usual description for this buff_key.
    std::vector<std::string> loc_param_desc;

    // The fields of `param`, from 0. A missing field is "", 0 or null. BuffFieldsOf(type) describes them.
    const std::string& Text(int field) const;
    Fix Number(int field) const { return Value(field).number.value_or(0); }
    int Integer(int field) const { return Value(field).integer.value_or(0); }
    BuffValue Value(int field) const { return size_t(field) < values.size() ? values[size_t(field)] : BuffValue(); }

    // Filled when the table is loaded, so that ticks parse no text.
    GameBuffType type = GameBuffType::NONE;
    std::vector<std::string> parameters;
    std::vector<BuffValue> values;
    void OnAfterDeserialize();

    static constexpr std::string_view Table = "game_buff_config";
    static constexpr bool ByPosition = true;
    RECORD(GameBuffConfig, id, buff_key, param, life_time, loc_key, loc_param_desc, Unsaved(type), Unsaved(parameters),
           Unsaved(values))
};

// How to fill the placeholders in the description of a kind of buff.
struct GameBuffDescriptionConfig {
    std::string buff_key;
    std::vector<std::string> loc_param_desc;

    static constexpr std::string_view Table = "game_buff_desc_config";
    std::string_view Key() const { return buff_key; }
    RECORD(GameBuffDescriptionConfig, buff_key, loc_param_desc)
};

// The experience that a building brings if it stands next to a certain other building.
struct BuffConfig {
    int id = 0;
    int gain_exp = 0;
    BuildingTypeType from_type = BuildingTypeType::NONE, to_type = BuildingTypeType::NONE;
    int from_building = -1, to_building = -1;  // Building ids, or -1.
    int combine = -1;
    int power = 0;

    static constexpr std::string_view Table = "buff_config";
    RECORD(BuffConfig, id, gain_exp, from_type, to_type, from_building, to_building, combine, power)
};

// The buffs that a player gets for `count` soldier groups or kinds of towers with the same tag.
struct BondTagBuffConfig {
    int id = 0;
    std::string tag;
    int count = 0;
    std::vector<int> buffs;

    static constexpr std::string_view Table = "bond_tag_buff_config";
    RECORD(BondTagBuffConfig, id, tag, count, buffs)
};

// A buff for one unit, offered when the army gains a level.
struct InGameBuffConfig {
    int id = 0;
    std::vector<int> buff_list;
    ItemQuality quality = ItemQuality::Green;
    int weight = 1;
    int constraint = 0;                                // The unit must have all these InGameBuffConstraint flags.
    int target_max_count = -1, global_max_count = -1;  // -1: no limit.
    std::string icon;
    std::string name_key;

    static constexpr std::string_view Table = "in_game_buff_config";
    static constexpr bool ByPosition = true;
    RECORD(InGameBuffConfig, id, buff_list, quality, weight, constraint, target_max_count, global_max_count, icon,
           name_key)
};

// A random buff that is drawn before a match.
struct LeaderBuffConfig {
    int id = 0;
    std::vector<int> buffs;
    int weight = 1;
    std::string environment = "empty";  // "empty": all environments.
    ItemQuality quality = ItemQuality::Green;
    int difficulty = 0;
    std::string icon;
    std::string name_key;
    std::string special_desc = "empty";

    static constexpr std::string_view Table = "leader_buff_config";
    static constexpr bool ByPosition = true;
    RECORD(LeaderBuffConfig, id, buffs, weight, environment, quality, difficulty, icon, name_key, special_desc)
};

// A buff that can be bought between the levels of an endless run.
struct EndlessBuffConfig {
    int id = 0;
    std::vector<int> buffs;
    ItemQuality quality = ItemQuality::Green;
    int weight = 1;
    int price = 0;
    int level = 0;
    int max_count = 0;
    std::string icon;
    std::string name_key;

    static constexpr std::string_view Table = "endless_buff_config";
    RECORD(EndlessBuffConfig, id, buffs, quality, weight, price, level, max_count, icon, name_key)
};
