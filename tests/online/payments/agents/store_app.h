#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/app/app.h"
#include "online/online_app.h"
#include "online/payments/agents/store_pay_agents.h"
#include "online/platform/agents/agent_hub.h"
#include "online/platform/agents/agent_linker.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/scripted_bridge.h"

// An app on a phone with one store. `phone` records calls to the store as "store.METHOD(...)".
class StoreApp : public OnlineApp {
public:
    explicit StoreApp(VantorPayAgent store) {
        PayAgentConfig config;
        config.vantorAgent = store;
        config.androidAgentInfo = {AndroidAgentType::ScriptedPay, ""};
        GameConfig game;
        game.Distro.BuildConfig.payAgentConfigs = {config};
        phone->answers["getUnlinkAgent"] = phone->Named("store");
        phone->answers["hasFetchProductFinish"] = false;
        phone->answers["hasSendPurchaseFinish"] = true;
        Make<NativeBridge>(*this, phone);
        Get<SdkConfigManager>().SetGameConfig(game);
        AddStorePayAgents(Get<AgentLinker>());
        AgentHub::CreateHubOnStart(*this).Callback.onPay.Listen(*this, [this](const SdkCallback::PayAnswer& answer) {
            EXPECT_EQ(answer.agent, &Store());
            told.push_back(EnumName(answer.state) + " " + answer.order.ToString() + " " + answer.order.extra);
        });
    }

    StoreApp& Link() {
        Need<NativeBridge>().Send("AgentHub", "recvAndroidAgentCreated");
        Answer("recvSdkInitSuccess");
        phone->TakeCalls();
        return *this;
    }

    BasePayAgent& Store() { return *Need<AgentHub>().Pay(); }

    // Lets the phone's store answer the game.
    void Answer(const std::string& method, const std::string& arg = "") {
        Need<NativeBridge>().Send("AgentHub/" + Store().Name(), method, arg);
        Need<MainThread>().RunQueued();
    }
    void ReturnToTheGame() { Get<EventBus>().Dispatch<ON_FOCUS_REGAINED>(); }

    std::vector<std::string> TakeTold() { return std::exchange(told, {}); }

    const std::shared_ptr<ScriptedBridge> phone = std::make_shared<ScriptedBridge>();
    std::vector<std::string> told;  // The outcomes of payments.
};
