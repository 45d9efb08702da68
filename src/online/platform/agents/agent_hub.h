/*
 * Stands between the game and the platform's activity: it owns the agents, finds them by class or
 * SDK type, forwards calls to the activity and hands the activity's messages to Callback. The
 * constructor creates the agents, but they have no link to the platform until
 * recvAndroidAgentCreated arrives, which then also calls callInitSdk. Pointers to agents that the
 * getters return belong to the hub.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "online/platform/agents/account_agents.h"
#include "online/platform/agents/ad_agents.h"
#include "online/platform/agents/pay_agents.h"
#include "online/platform/agents/special_agents.h"
#include "online/platform/bridge/agent_hub_port.h"

// Creates the distribution's agents. If it has no agent for ads, for example, creates an EmptyAdAgent.
class AgentHub : public NativeReceiver, public AgentHost, public AgentHubPort {
public:
    // Call it once, after creating the NativeBridge and before the services.
    static AgentHub& CreateHubOnStart(Scope& app);
    // Registers the hub with the bridge and creates the agents at once, so the scope must already
    // hold a NativeBridge.
    explicit AgentHub(Scope& scope);

    bool Inited() const override;

    // This and the next three return the agent of their kind that was created first, so the order
    // in the configuration decides. They return null if no agent of the kind could be created.
    BaseAccountAgent* Account() const { return GetAgent<BaseAccountAgent>(); }
    BasePayAgent* Pay() const override { return GetAgent<BasePayAgent>(); }
    BaseAdAgent* Ad() const override { return GetAgent<BaseAdAgent>(); }
    BaseSpecialAgent* Special() const { return GetAgent<BaseSpecialAgent>(); }

    // Null if the distribution has no agent of that type.
    BaseAccountAgent* GetAccountAgent(UniversalSdkType type) const { return OfType<BaseAccountAgent>(type); }
    BasePayAgent* GetPayAgent(UniversalSdkType type) const { return OfType<BasePayAgent>(type); }
    BaseAdAgent* GetAdAgent(UniversalSdkType type) const { return OfType<BaseAdAgent>(type); }
    BaseSpecialAgent* GetPaySpecialAgent(UniversalSdkType type) const { return OfType<BaseSpecialAgent>(type); }

    // Finds agents by class or interface, in the order of their creation.
    template <typename T>
    std::vector<T*> GetAgents() const;
    // Does the same as GetAgents. T need not derive from SdkAgent, because dynamic_cast also finds
    // an interface that the agent's class inherits beside it.
    template <typename T>
    std::vector<T*> GetInterfaces() const {
        return GetAgents<T>();
    }
    template <typename T>
    T* GetAgent() const {
        const std::vector<T*> agents = GetAgents<T>();
        return agents.empty() ? nullptr : agents.front();
    }

    // Nearly every call below goes through this reference, so the bridge must have its activity
    // before they are used.
    NativeObject& vantorActivity() const { return *bridge.Activity(); }
    void CallJNIWithSafeThread(const std::function<void()>& action) { bridge.Runtime()->CallJNIWithSafeThread(action); }

    // Each call adds its values to `userInfo` and sends all of it.
    void callEnterServer(const std::string& serverId, const std::string& serverName);
    void callCreateRole(const std::string& roleId, const std::string& roleName);
    // The level comes first and the id last, while callCreateRole starts with the id. All are
    // strings, so the compiler does not notice if they are swapped.
    void callEnterGame(const std::string& roleLevel, const std::string& roleName, const std::string& roleId);
    // Sends the new level together with the server and role that earlier calls stored.
    void callRoleLevelUp(const std::string& roleLevel) { SendRole("callRoleLevelUp", {.RoleLevel = roleLevel}); }

    // recvAndroidAgentCreated calls this after linking the agents, so a normal start needs no call
    // from the game.
    void callInitSdk();
    bool callCanShowExitDialog() { return vantorActivity().Call<bool>("callCanShowExitDialog"); }
    std::string callGetChannelId() override { return Ask("callGetChannelId"); }
    std::string callGetChannelTag() { return Ask("callGetChannelTag"); }
    std::string callGetProduct() { return Ask("callGetProduct"); }
    void callShowPrivacy() { vantorActivity().Call("callShowPrivacy"); }
    std::string callGetPrivacyJsonInfo(const std::string& key) { return Ask("callGetPrivacyJsonInfo", key); }
    std::string callGetProtocolsJson() { return Ask("callGetProtocolsJson"); }
    void callInitAudioFocusAgent() { vantorActivity().Call("callInitAudioFocusAgent"); }
    bool callRequestAudioFocus() { return vantorActivity().Call<bool>("callRequestAudioFocus"); }
    void callAbandonAudioFocus() { vantorActivity().Call("callAbandonAudioFocus"); }
    std::string callGetOldHistoryOrderList() { return Ask("callGetOldHistoryOrderList"); }
    void callSetGameVersion(const std::string& version) { vantorActivity().Call("callSetGameVersion", version); }
    std::string callGetGameVersion() { return Ask("callGetGameVersion"); }
    void toast(const std::string& message) { vantorActivity().Call("toast", message); }
    // Goes through the activity's class and not the object, as a static Java method requires.
    std::string getAndroidID() override { return vantorActivity().Class()->Call<std::string>("getAndroidID"); }

    void recvAndroidAgentCreated();
    // This and the next three pass the platform's text on unchanged; reading it is up to Callback.
    void recvAudioFocusResult(const std::string& extra) { Callback.OnAudioFocus(extra); }
    void recvDisAgreePrivacy(const std::string& extra) { Callback.OnDisAgreePrivacy(extra); }
    void recvCancelUpdate(const std::string& extra) { Callback.OnCancelUpdate(extra); }
    void recvConfigurationChanged(const std::string& args) { Callback.OnConfigurationChanged(args); }

private:
    void CreateAgents();
    // This template and the next are defined in agent_hub.cpp, so they can be used only there.
    // GetAgents and OfType are defined below because other files need them.
    template <typename Base, typename Config>
    void CreateAgentsOfKind(std::vector<Config> configs);
    template <typename Base, typename Config>
    void CreateVantorAgent(const Config& config);

    template <typename T>
    T* OfType(UniversalSdkType type) const;
    template <typename... Arguments>
    std::string Ask(const char* method, const Arguments&... arguments) {
        return vantorActivity().Call<std::string>(method, arguments...);
    }
    // Adds the properties to `userInfo` before sending, so each call also changes what the next
    // one sends.
    void SendRole(const char* method, const UserInfoProperties& properties);

    // Holds the agents for accounts first, then those for payments, ads and special ones. Nothing
    // is removed, so an agent's pointer stays valid as long as the hub lives, even when the vector
    // grows.
    std::vector<std::unique_ptr<SdkAgent>> _agents;
};

template <typename T>
std::vector<T*> AgentHub::GetAgents() const {
    std::vector<T*> found;
    for (const auto& agent : _agents) {
        // The cast selects by the agent's real class: asking for BaseAdAgent also finds a
        // ShangYouAdAgent, and asking for SdkAgent finds all of them.
        if (auto* one = dynamic_cast<T*>(agent.get())) found.push_back(one);
    }
    return found;
}

template <typename T>
T* AgentHub::OfType(UniversalSdkType type) const {
    // Searches only agents of class T, so a pay agent and an account agent may share one
    // universalType. If two agents of the same kind have it, the earlier one is returned.
    for (T* agent : GetAgents<T>()) {
        if (agent->agentConfig.universalType == type) return agent;
    }
    return nullptr;
}
