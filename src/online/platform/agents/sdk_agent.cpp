#include "online/platform/agents/sdk_agent.h"

#include "engine/base/log.h"
#include "online/platform/kit/storage/json_util.h"

namespace {

std::string AgentPathOf(const std::string& name) { return fmt::format("{}/{}", AgentHost::Path, name); }

}  // namespace

SdkAgent::SdkAgent(AgentHost& hub) : Hub(hub) { Accept("recvSdkInitSuccess", &SdkAgent::recvSdkInitSuccess); }

SdkAgent& SdkAgent::Setup(const AgentConfig& config) {
    for (int index = 0; _name.empty(); ++index) {
        const std::string name = fmt::format("{}_{}", ClassName(), index);
        if (!Hub.bridge.HasReceiver(AgentPathOf(name))) _name = name;
    }
    Hub.bridge.Register(AgentPathOf(_name), *this);
    agentConfig = config;
    Init();
    return *this;
}

std::string SdkAgent::GetPath() const {
    const std::string path = AgentPathOf(_name);
    LogInfo("{} Path Is {}", ClassName(), path);
    return path;
}

void SdkAgent::LinkAgent(NativeHandle androidAgent) {
    if (!androidAgent) return LogError("{} Link Failed : AndroidAgent is Null!", _name);
    _androidAgent = std::move(androidAgent);
    const SdkParameters& parameters = agentConfig.sdkParams;
    Call("callLinkAgent", GetPath(), parameters.Empty() ? "" : JsonUtil::ToJson(parameters));
}

void SdkAgent::Set(std::string_view field, NativeValue value) const {
    if (Reachable()) _androidAgent->Set(field, std::move(value));
}

void SdkAgent::SetStatic(std::string_view field, NativeValue value) const {
    if (Reachable()) GetRawClass()->Set(field, std::move(value));
}

bool SdkAgent::Reachable() const {
    if (!Linked()) LogError("{}'s AndroidAgent not linked, but still try to access it. ", ClassName());
    return Linked();
}
