/*
 * Holds the rows of the tables for maps, story maps, multiplayer maps, endless levels,
 * environments and weather. They are plain data: each row type names its table in Table, and
 * RECORD lists the fields that the table code turns into columns. The rows refer to one another by
 * numbers, not by pointers, so a look-up goes through the tables. ByPosition and Local describe a
 * whole table and not a single row.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/math/color.h"
#include "engine/math/vector.h"
#include "engine/record/record.h"
#include "sim/core/match_setup.h"

struct MapConfig {
    int id = 0;
    std::vector<int> generators;
    int environment = 0;
    bool free_map = false;
    std::string custom_args;
    std::string guide;
    std::string predefine;
    // The default is the word "empty" and not an empty string, so boss.empty() is false for it.
    std::string boss = "empty";
    bool endless = false;
    std::vector<int> levels;

    static constexpr std::string_view Table = "map_config";
    // A new field must be added to this list too, or the column descriptions built from it won't
    // contain it.
    RECORD(MapConfig, id, generators, environment, free_map, custom_args, guide, predefine, boss, endless, levels)
};

struct StoryMapConfig {
    int id = 0;
    int map_id = 0;
    std::vector<int> next_list;
    std::vector<int> node_offset;
    std::string desc_key;
    std::vector<int> item_list, item_count_list;
    std::string icon;

    static constexpr std::string_view Table = "story_map_config";
    static constexpr bool ByPosition = true;
    RECORD(StoryMapConfig, id, map_id, next_list, node_offset, desc_key, item_list, item_count_list, icon)
};

struct MultiPlayerMapConfig {
    int id = 0;
    std::vector<int> map_list;
    GameMode game_mode = GameMode::Cooperation;
    int max_player_count = 0;

    static constexpr std::string_view Table = "multi_player_map_config";
    RECORD(MultiPlayerMapConfig, id, map_list, game_mode, max_player_count)
};

struct EndlessConfig {
    int level = 0;
    int wave_count = 0;
    std::vector<int> map_list;

    static constexpr std::string_view Table = "endless_config";
    RECORD(EndlessConfig, level, wave_count, map_list)
};

// The lengths of days and nights, and the looks of two seasons.
struct EnvironmentConfig {
    int id = 0;
    std::string key;
    std::vector<int> day_length_by_index;  // In seconds: day, night, day and so on. The last length repeats.
    std::string env_0_day, env_0_night, env_1_day, env_1_night;
    std::vector<int> season_delimiter;

    // A lesson's own lengths replace the whole list and aren't merged with it. With {60, 30} here
    // and {10} in the lesson, the result is {10}. The result refers to the lesson or to this row,
    // so it must not outlive either of them.
    const std::vector<int>& DayLengthByIndex(const LessonRules& lesson) const {
        return lesson.dayLengths.empty() ? day_length_by_index : lesson.dayLengths;
    }

    static constexpr std::string_view Table = "environment_config";
    static constexpr bool ByPosition = true;
    RECORD(EnvironmentConfig, id, key, day_length_by_index, env_0_day, env_0_night, env_1_day, env_1_night,
           season_delimiter)
};

struct EnvironmentArgConfig {
    std::string season_key;
    bool is_day = true;
    Color parallel_light_color;
    float parallel_light_intensity = 1;
    Vector3 parallel_euler_angles;
    Color sky_color, equator_color, ground_color;
    std::string spectrum_name;
    // Each colour in a packed table is a record of r, g, b and a, so this cell is a list of
    // records.
    std::vector<Color> productivity_color_list;
    Color tree_color;
    Color waterMainColor, waterLightColor, waterFoamColor;
    float waterFoamSpeed = 0, waterWaveSpeed = 0;
    Color fogMainColor;
    Color cameraBgColor;
    std::vector<Color> GrassColorList;

    static constexpr std::string_view Table = "env_config";
    static constexpr bool Local = true;
    // is_day isn't part of the key. If a day row and a night row had the same season_key, SortKeys
    // would log the repetition and Table::Find would only give the first.
    std::string_view Key() const { return season_key; }
    RECORD(EnvironmentArgConfig, season_key, is_day, parallel_light_color, parallel_light_intensity,
           parallel_euler_angles, sky_color, equator_color, ground_color, spectrum_name, productivity_color_list,
           tree_color, waterMainColor, waterLightColor, waterFoamColor, waterFoamSpeed, waterWaveSpeed, fogMainColor,
           cameraBgColor, GrassColorList)
};

// Has no Table name because it isn't a row itself: it is the element type of
// WeathersConfig::weathers.
struct WeatherConfig {
    std::string key;
    int duration = 0;
    int start_time = 0;

    RECORD(WeatherConfig, key, duration, start_time)
};

// The weather schedule of an environment. The row's position is the environment's id.
struct WeathersConfig {
    int id = 0;
    std::vector<WeatherConfig> weathers;

    static constexpr std::string_view Table = "weather_config";
    RECORD(WeathersConfig, id, weathers)
};
