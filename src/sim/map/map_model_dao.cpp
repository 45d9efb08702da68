#include "sim/map/map_model_dao.h"

#include <algorithm>
#include <sstream>

std::vector<TreeReplacementConfig> ReadTreeReplacementConfigs(std::string_view parameter) {
    std::vector<TreeReplacementConfig> configs;
    std::istringstream text{std::string(parameter)};  // For example "2x2x3|3x2x2".
    TreeReplacementConfig config;
    for (char sign; text >> config.Width >> sign >> config.Height >> sign >> config.VariantsCount; text >> sign) {
        if (std::min({config.Width, config.Height, config.VariantsCount}) >= 1 &&
            std::max(config.Width, config.Height) <= 3)
            configs.push_back(config);
    }
    return configs;
}
