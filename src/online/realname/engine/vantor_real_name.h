#pragma once

#include <limits>

#include "engine/object/component.h"
#include "engine/task/event.h"

class EasyRealNameAgent;

// Drives the identity check for as long as the game runs. It hangs from the kept root.
class VantorRealName : public Component {
public:
    // Once: finds the settings of this build's channel. Before it starts.
    void Init();

    float RefleshRealNameLogicInterval = 5;  // In seconds of real time.

    Event<> BeforeCommonAgentInit, AfterCommonAgentInit, BeforeRealNameAgentInit, AfterRealNameAgentInit;

private:
    void Started() override;
    void Updated() override;
    void Suspended() override;
    void Resumed() override;
    void Destroyed() override;

    void StartAgent();
    EasyRealNameAgent& Agent() const;

    bool _isInit = false;
    double _lastStart = -std::numeric_limits<double>::infinity(), _lastUpdate = 0;
};
