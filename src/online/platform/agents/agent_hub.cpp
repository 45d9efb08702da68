/*
 * Builds the hub at the start, creates its agents from the distribution's configuration and later
 * links them to their Java counterparts. The constructor registers the hub with the bridge and
 * creates the agents; the SDK's own start waits for recvAndroidAgentCreated, which links them
 * first. The role calls share userInfo, which grows from call to call and is sent whole.
 */
#include "online/platform/agents/agent_hub.h"

#include <unistd.h>

#include <algorithm>
#include <thread>

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "online/platform/agents/agent_linker.h"
#include "online/platform/bridge/alipdns_helper.h"
#include "online/platform/http/http_stack.h"
#include "online/platform/kit/config/sdk_config_manager.h"

namespace {

// Returns the Java class of the agent's counterpart, or "" if the agent has none.
std::string AndroidAgentNameOf(const AgentConfig& config) {
    const AndroidAgentType type = config.androidAgentInfo.value_or(AndroidAgentInfo()).androidAgent;
    return type == AndroidAgentType::None ? "" : "com.pandrel.sdk.agent." + EnumName(type) + "Agent";
}

}  // namespace

AgentHub& AgentHub::CreateHubOnStart(Scope& app) {
    auto& bridge = app.Need<NativeBridge>();
    // Whichever thread runs this counts as the main thread from now on, so the function has to be
    // called on that thread.
    bridge.Runtime()->SetMainThreadId(std::this_thread::get_id());
    LogInfo("[MT]Get MainThread Finish Current ThreadID:{}", gettid());
    // The folder is asked for when the function is called, not now. It holds a reference to the
    // bridge, which therefore has to outlive its use.
    app.Get<DataHelper>().askFilesFolder = [&bridge] {
        return bridge.Activity()->CallForObject("getFilesDir")->Call<std::string>("toString");
    };
    app.Get<HttpStack>().Resolver().SetPort(AlipdnsHelper::PortOver(bridge.Runtime()));

    // Making the hub already creates the agents, so whatever their constructors look up in the
    // scope has to be there by now.
    AgentHub& hub = app.Make<AgentHub>(app);
    app.Lend<AgentHubPort>(hub);
    return hub;
}

AgentHub::AgentHub(Scope& scope) : AgentHost(scope, scope.Need<NativeBridge>()) {
    Accept("recvAndroidAgentCreated", &AgentHub::recvAndroidAgentCreated);
    Accept("recvAudioFocusResult", &AgentHub::recvAudioFocusResult);
    Accept("recvDisAgreePrivacy", &AgentHub::recvDisAgreePrivacy);
    Accept("recvCancelUpdate", &AgentHub::recvCancelUpdate);
    Accept("recvConfigurationChanged", &AgentHub::recvConfigurationChanged);
    // The handlers are in place before the hub becomes reachable, so that a message finds its
    // method.
    bridge.Register(Path, *this);
    CreateAgents();
}

bool AgentHub::Inited() const {
    // Agents for ads and special agents do not count. A list without agents passes, because all_of
    // is true for an empty range.
    return std::ranges::all_of(GetAgents<BaseAccountAgent>(), &SdkAgent::SdkInited) &&
           std::ranges::all_of(GetAgents<BasePayAgent>(), &SdkAgent::SdkInited);
}

void AgentHub::callEnterServer(const std::string& serverId, const std::string& serverName) {
    SendRole("callEnterServer", {.ServerId = serverId, .ServerName = serverName});
}

void AgentHub::callCreateRole(const std::string& roleId, const std::string& roleName) {
    SendRole("callCreateRole", {.RoleId = roleId, .RoleName = roleName});
}

void AgentHub::callEnterGame(const std::string& roleLevel, const std::string& roleName, const std::string& roleId) {
    SendRole("callEnterGame", {.RoleId = roleId, .RoleName = roleName, .RoleLevel = roleLevel});
}

void AgentHub::callInitSdk() {
    LogInfo("callInitSdk");
    vantorActivity().Call("callInitSdk");
}

// Links each agent to its counterpart.
void AgentHub::recvAndroidAgentCreated() {
    for (const auto& agent : _agents) {
        const std::string name = AndroidAgentNameOf(agent->agentConfig);
        if (name.empty()) continue;
        LogInfo("Try get android agent : {}", name);
        agent->LinkAgent(vantorActivity().Call<NativeHandle>("getUnlinkAgent", name));
    }
    // Comes after the loop, so that the agents are linked before the SDK starts and its answers
    // can reach them.
    callInitSdk();
}

void AgentHub::CreateAgents() {
    const GameConfig* game = app.Get<SdkConfigManager>().FindGameConfig();
    const SdkConfigBuild build = game ? game->Distro.BuildConfig : SdkConfigBuild();
    CreateAgentsOfKind<BaseAccountAgent>(build.accountAgentConfigs);
    CreateAgentsOfKind<BasePayAgent>(build.payAgentConfigs);
    CreateAgentsOfKind<BaseAdAgent>(build.adAgentConfigs);
    CreateAgentsOfKind<BaseSpecialAgent>(build.specialAgentConfigs);
}

template <typename Base, typename Config>
void AgentHub::CreateAgentsOfKind(std::vector<Config> configs) {
    // A kind without configuration still gets one agent, which spares callers of Pay() or Ad() a
    // special case as long as its class is found.
    if (configs.empty()) configs.push_back(Config::Empty());
    for (const Config& config : configs) CreateVantorAgent<Base>(config);
}

template <typename Base, typename Config>
void AgentHub::CreateVantorAgent(const Config& config) {
    const std::string fullName = AgentLinker::Namespace + config.vantorAgentName();
    const AgentLinker::Maker make = app.Get<AgentLinker>().GetTypeInAllAssembly(fullName);
    if (!make) return LogError("Class Not Fount: {}", fullName);
    std::unique_ptr<SdkAgent> agent = make(*this);
    // A configuration may name a class of another kind. That agent is destroyed on return, and the
    // loop goes on with the next configuration.
    auto* ofKind = dynamic_cast<Base*>(agent.get());
    if (!ofKind) return;
    // The call goes through Base so that an ad agent runs BaseAdAgent::Setup, which also keeps the
    // list of ads.
    ofKind->Setup(config);
    LogInfo("Create Agent {} : {}", fullName, agent->Name());
    // Added only after Setup, so that GetAgents does not hand out an agent without its
    // configuration.
    _agents.push_back(std::move(agent));
}

void AgentHub::SendRole(const char* method, const UserInfoProperties& properties) {
    vantorActivity().Call(method, userInfo.SetUserInfoProperties(properties).ToString());
}
