#pragma once

#include <string>

#include "sim/core/controller_basic.h"

// Keeps what the player has in stock. Not built yet: gifts change nothing.
class ResourceController : public ControllerBasic {
public:
    using ControllerBasic::ControllerBasic;

    void OnReceiveGiveResource(int64_t /*fromPlayerId*/, const std::string& /*key*/, int /*count*/) {}
    void OnGiveOutResource(int64_t /*toPlayerId*/, const std::string& /*key*/, int /*count*/) {}
};
