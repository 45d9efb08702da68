#include "online/platform/agents/agent_linker.h"

#include "engine/base/log.h"
#include "online/platform/agents/account_agents.h"
#include "online/platform/agents/ad_agents.h"
#include "online/platform/agents/pay_agents.h"
#include "online/platform/agents/special_agents.h"

AgentLinker::AgentLinker() {
    Add<EmptyAccountAgent>();
    Add<AndroidAccountAgent>();
    Add<ShangYouAccountAgent>();
    Add<EmptyPayAgent>();
    Add<AndroidPayAgent>();
    Add<EmptyAdAgent>();
    Add<AndroidAdAgent>();
    Add<Game4399AdAgent>();
    Add<ShangYouAdAgent>();
    Add<EmptySpecialAgent>();
    Add<AndroidSpecialAgent>();
    Add<GooglePlaySpecialAgent>();
    Add<Game4399SpecialAgent>();
    Add<iOSSpecialAgent>();
}

AgentLinker::Maker AgentLinker::GetTypeInAllAssembly(const std::string& fullName) const {
    if (const auto found = _makers.find(fullName); found != _makers.end()) return found->second;
    LogError("Cannot Find Type {}", fullName);
    return nullptr;
}
