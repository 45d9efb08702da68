/*
 * Finds the last economy level whose threshold the measure reaches, which needs ascending
 * thresholds and a buff for each.
 */
#include "sim/data/parameters.h"

EconomyLevel GetGameEconomySystemBuff(const Parameters& parameters, Fix measure) {
    EconomyLevel reached;
    for (size_t level = 0; level < parameters.ECONOMY_SYS_LEVELS.size(); ++level) {
        if (parameters.ECONOMY_SYS_LEVELS[level] > measure) break;
        reached = {int(level), parameters.ECONOMY_SYS_BUFF[level]};
    }
    return reached;
}
