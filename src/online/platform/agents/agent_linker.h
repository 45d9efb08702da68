#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>

#include "engine/base/type_name.h"
#include "online/platform/agents/sdk_agent.h"

// Creates agents by class name. Add further classes before the AgentHub is created.
class AgentLinker {
public:
    using Maker = std::function<std::unique_ptr<SdkAgent>(AgentHost& hub)>;
    static constexpr const char* Namespace = "CoreKit.Agent.";

    AgentLinker();

    template <typename Agent>
    void Add(const std::string& name = TypeName(typeid(Agent))) {
        Add(name, [](AgentHost& hub) { return std::make_unique<Agent>(hub); });
    }
    void Add(const std::string& name, Maker make) { _makers[Namespace + name] = std::move(make); }

    // Logs an error and returns null for an unknown name.
    Maker GetTypeInAllAssembly(const std::string& fullName) const;

private:
    std::map<std::string, Maker> _makers;
};
