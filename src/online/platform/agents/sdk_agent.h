#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "online/platform/agents/sdk_callback.h"
#include "online/platform/bridge/native_bridge.h"
#include "online/platform/kit/config/sdk_config.h"

// The part of the hub that agents can use.
class AgentHost {
public:
    static constexpr const char* Path = "AgentHub";

    AgentHost(Scope& scope, NativeBridge& nativeBridge) : app(scope), bridge(nativeBridge) {}
    virtual ~AgentHost() = default;

    // The first agent of each kind, or null if there is none.
    virtual BasePayAgent* Pay() const = 0;
    virtual BaseAdAgent* Ad() const = 0;

    Scope& app;
    NativeBridge& bridge;
    SdkCallback Callback;
    SdkAgents::UserInfo userInfo;
};

// The app's side of a channel's SDK. Forwards calls to its counterpart on the platform's side.
class SdkAgent : public NativeReceiver {
public:
    explicit SdkAgent(AgentHost& hub);

    // Sets the agent's configuration and its name: the class name and the first free number.
    SdkAgent& Setup(const AgentConfig& config);
    const std::string& Name() const { return _name; }
    std::string GetPath() const;

    // Stores the platform's object for this agent, and tells it where to send its answers. If it is null, only logs an
    // error.
    virtual void LinkAgent(NativeHandle androidAgent);
    bool Linked() const { return _androidAgent != nullptr; }

    virtual bool SdkInited() const { return _sdkInited; }
    virtual void recvSdkInitSuccess(const std::string& /*arg*/) { _sdkInited = true; }

    // Before the agent is linked, Call and Get log an error and return T().
    template <typename T = void, typename... Arguments>
    T Call(std::string_view method, Arguments&&... arguments) const {
        return Reachable() ? _androidAgent->Call<T>(method, std::forward<Arguments>(arguments)...) : T();
    }
    template <typename T = void, typename... Arguments>
    T CallStatic(std::string_view method, Arguments&&... arguments) const {
        return Reachable() ? GetRawClass()->Call<T>(method, std::forward<Arguments>(arguments)...) : T();
    }
    template <typename T>
    T Get(std::string_view field) const {
        return Reachable() ? _androidAgent->Get<T>(field) : T();
    }
    template <typename T>
    T GetStatic(std::string_view field) const {
        return Reachable() ? GetRawClass()->Get<T>(field) : T();
    }
    void Set(std::string_view field, NativeValue value) const;
    void SetStatic(std::string_view field, NativeValue value) const;

    NativeHandle GetRawObject() const { return _androidAgent; }
    NativeHandle GetRawClass() const { return Linked() ? _androidAgent->Class() : nullptr; }

    AgentConfig agentConfig;

protected:
    virtual void Init() {}

    AgentHost& Hub;

private:
    bool Reachable() const;

    std::string _name;
    NativeHandle _androidAgent;
    bool _sdkInited = false;
};
