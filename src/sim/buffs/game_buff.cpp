#include "sim/buffs/game_buff.h"

const std::string& GameBuff::Text(int parameter) const {
    static const std::string none;
    return size_t(parameter) < config->parameters.size() ? config->parameters[size_t(parameter)] : none;
}

bool GameBuff::IsBuffForTarget(const FightUnit& unit) const {
    if (unit.key.empty() || Target.empty() || (unit.playerId != 0 && unit.playerId != PlayerId)) return false;
    return Target == "all" || Target == unit.key || Target == unit.tag_1 || Target == unit.tag_2 ||
           Target == unit.extraTag;
}
