/*
 * Answers questions about buff kinds from one list: it expands GAME_BUFF_TYPES into a key map and
 * a field table, and the predicates read that table or the order of the enum.
 */
#include "sim/data/rows/game_buff_type.h"

#include <unordered_map>
#include <vector>

GameBuffType GameBuffTypeByKey(std::string_view key) {
    static const std::unordered_map<std::string_view, GameBuffType> GameBuffTypeDictionary = {
#define GAME_BUFF_TYPE(name, text, ...) {text, GameBuffType::name},
        GAME_BUFF_TYPES(GAME_BUFF_TYPE)
#undef GAME_BUFF_TYPE
    };
    const auto found = GameBuffTypeDictionary.find(key);
    return found == GameBuffTypeDictionary.end() ? GameBuffType::NONE : found->second;
}

std::span<const BuffField> BuffFieldsOf(GameBuffType type) {
    using enum BuffField;
    // The leading empty list belongs to NONE, which is 0, so ATK_RATE (8) finds its own fields at
    // index 8.
    static const std::vector<BuffField> fields[] = {{},
#define GAME_BUFF_TYPE(name, text, ...) {__VA_ARGS__},
                                                    GAME_BUFF_TYPES(GAME_BUFF_TYPE)
#undef GAME_BUFF_TYPE
    };
    return fields[size_t(type)];
}

bool IsForFightUnit(GameBuffType type) {
    // front() needs a non-empty list, hence the first test. ADD_FIGHT_UNIT has no fields and gives
    // false.
    return !BuffFieldsOf(type).empty() && BuffFieldsOf(type).front() == BuffField::Unit;
}

bool IsForEnemyGenerate(GameBuffType type) {
    // Numbers 1 to 7 pass. NONE (0) and ATK_RATE (8) don't.
    return type >= GameBuffType::ADD_ELITE_ENEMY_NEXT_WAVE && type <= GameBuffType::ENEMY_ATK;
}

bool NeedsWeather(GameBuffType type) {
    return !BuffFieldsOf(type).empty() && BuffFieldsOf(type).front() == BuffField::Weather;
}
