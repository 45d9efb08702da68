/*
 * Turns a table key into its GameBuffType through a map generated from GAME_BUFF_TYPES, built once
 * on the first call.
 */
#include "sim/data/game_buff_type.h"

#include <unordered_map>

GameBuffType GameBuffTypeByKey(std::string_view key) {
    static const std::unordered_map<std::string_view, GameBuffType> types = {
#define GAME_BUFF_TYPE(name, text) {text, GameBuffType::name},
        GAME_BUFF_TYPES(GAME_BUFF_TYPE)
#undef GAME_BUFF_TYPE
    };
    const auto found = types.find(key);
    return found == types.end() ? GameBuffType::NONE : found->second;
}
