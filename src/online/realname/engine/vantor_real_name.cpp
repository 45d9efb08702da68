/*
 * Drives EasyRealNameAgent through the life of the component. Init loads the settings that the
 * agent works with, Started starts it, and Updated then calls it at intervals. Resumed starts it
 * again if it is still not initialised.
 */
#include "online/realname/engine/vantor_real_name.h"

#include <utility>

#include "engine/base/scope.h"
#include "engine/time/frame_clock.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/realname/engine/easy_real_name_agent.h"
#include "online/realname/records/real_name_config_manager.h"

void VantorRealName::Init() {
    // Marked before the work begins, so that a handler of the events below that calls Init again
    // returns at once.
    if (std::exchange(_isInit, true)) return;
    Scope& app = GetScope();
    BeforeCommonAgentInit.Raise();
    app.Get<CommonAgent>().Init(app.Get<SdkConfigManager>().gameConfig().Distro.Id);
    app.Get<RealNameSettings>().SetConfig(app.Get<RealNameConfigManager>().RealNameConfig(), true);
    AfterCommonAgentInit.Raise();
}

void VantorRealName::Started() {
    _lastUpdate = GetScope().Need<FrameClock>().RealTime();
    StartAgent();
}

void VantorRealName::Updated() {
    const double now = GetScope().Need<FrameClock>().RealTime();
    if (now - _lastUpdate <= RefleshRealNameLogicInterval) return;
    _lastUpdate = now;
    // Passes the interval, not the time that really went by: after a stall of 60 seconds the agent
    // still gets 5 by default.
    Agent().Update(int(RefleshRealNameLogicInterval));
}

void VantorRealName::Suspended() { Agent().OnApplicationPause(true); }

void VantorRealName::Resumed() {
    Agent().OnApplicationPause(false);
    if (!Agent().IsInit()) StartAgent();
}

void VantorRealName::Destroyed() { Agent().Destroy(); }

// Ignores a second start within half a second.
void VantorRealName::StartAgent() {
    const double now = GetScope().Need<FrameClock>().RealTime();
    // The first start always passes, because _lastStart begins at minus infinity.
    if (now - _lastStart <= 0.5) return;
    _lastStart = now;
    BeforeRealNameAgentInit.Raise();
    Agent().Start();
    AfterRealNameAgentInit.Raise();
}

EasyRealNameAgent& VantorRealName::Agent() const { return GetScope().Get<EasyRealNameAgent>(); }
