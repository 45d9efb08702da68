#pragma once

#include <limits>

#include "engine/object/component.h"
#include "engine/task/event.h"

class EasyRealNameAgent;

// Runs the identity check from the first sign-in until the app ends.
class VantorRealName : public Component {
public:
    // Loads the settings for this build's channel, once. Call it before the component starts.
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
