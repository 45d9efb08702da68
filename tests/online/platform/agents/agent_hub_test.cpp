/*
 * Exercises the agent hub, which links the game to the account, pay, ad and special agents of a
 * platform. The tests build a GameConfig, let MakeHub create the hub over a scripted phone, and
 * send messages as the phone would through Deliver. What the hub does shows in two places: the
 * calls that the phone has logged, and the callbacks and user info of the hub. Agents have to be
 * configured or registered before the hub is made, and those that have an Android counterpart are
 * linked when the phone reports recvAndroidAgentCreated.
 */
#include "online/platform/agents/agent_hub.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/files/files.h"
#include "online/online_app.h"
#include "online/platform/agents/agent_linker.h"
#include "online/platform/agents/native_agent.h"
#include "online/platform/kit/common_ui_util.h"
#include "online/platform/kit/config/sdk_config_manager.h"
#include "online/scripted_bridge.h"
#include "support/expected_log.h"

namespace agent_hub_test {

using testing::ElementsAre;
using testing::HasSubstr;

// The type of the first parameter comes from Config itself, so Config has to be named at the call,
// and an agent of another kind does not compile.
template <typename Config>
Config ConfigOf(decltype(Config::vantorAgent) agent, AndroidAgentType counterpart) {
    Config config;
    config.vantorAgent = agent;
    config.androidAgentInfo = {counterpart, ""};
    return config;
}

class Agents : public testing::Test, public Owner {
protected:
    void AddAccount(VantorAccountAgent agent, UniversalSdkType type = UniversalSdkType::Carrier) {
        build.accountAgentConfigs.push_back(ConfigOf<AccountAgentConfig>(agent, AndroidAgentType::ScriptedAccount));
        build.accountAgentConfigs.back().universalType = type;
    }
    // The two names differ in case and in a suffix, so the tests can tell by the id, 1 or 2, which
    // entry a lookup has chosen.
    void AddAds(VantorAdAgent agent) {
        build.adAgentConfigs.push_back(ConfigOf<AdAgentConfig>(agent, AndroidAgentType::ScriptedAd));
        build.adAgentConfigs.back().ads = {{AdType::Banner, "Day End", "1", ""},
                                           {AdType::Splash, "day end_OPPO", "2", ""}};
    }

    // The bridge and the config have to be in place before the hub is created. The phone answers
    // getUnlinkAgent with an object named "agent", which is why calls to linked agents are logged
    // as "agent.".
    AgentHub& MakeHub() {
        phone->answers["getUnlinkAgent"] = phone->Named("agent");
        app.Make<NativeBridge>(app, phone);
        app.Get<SdkConfigManager>().SetGameConfig(game);
        return AgentHub::CreateHubOnStart(app);
    }
    AgentHub& LinkedHub() {
        AgentHub& hub = MakeHub();
        Deliver("", "recvAndroidAgentCreated");
        // Drops the calls made while linking, so that a test sees only those it causes itself.
        phone->TakeCalls();
        return hub;
    }
    // An empty agent addresses the hub, and a name such as AndroidAdAgent_0 addresses
    // AgentHub/AndroidAdAgent_0. The queue has to be run as well, because messages are handled on
    // the main thread.
    void Deliver(const std::string& agent, const std::string& method, const std::string& arg = "") {
        app.Need<NativeBridge>().Send(agent.empty() ? "AgentHub" : "AgentHub/" + agent, method, arg);
        app.Need<MainThread>().RunQueued();
    }

    const std::shared_ptr<ScriptedBridge> phone = std::make_shared<ScriptedBridge>();
    OnlineApp app;
    GameConfig game;
    // Refers into game, so game has to be declared first; changes count only if made before
    // MakeHub passes the config on.
    SdkConfigBuild& build = game.Distro.BuildConfig;
};

TEST_F(Agents, EmptyOnesStandInAndAreReadyAtOnce) {
    AgentHub& hub = MakeHub();
    EXPECT_TRUE(app.Need<AgentHubPort>().Inited());
    std::vector<std::string> names;
    for (const SdkAgent* agent : hub.GetAgents<SdkAgent>()) names.push_back(agent->Name());
    EXPECT_THAT(names, ElementsAre("EmptyAccountAgent_0", "EmptyPayAgent_0", "EmptyAdAgent_0", "EmptySpecialAgent_0"));
    // The empty account serves as the default one but does not answer for a particular platform
    // type.
    EXPECT_EQ(hub.GetAccountAgent(UniversalSdkType::Apple), nullptr);
    Deliver("", "recvAndroidAgentCreated");
    EXPECT_THAT(phone->TakeCalls(), ElementsAre("activity.callInitSdk()"));

    hub.userInfo.SetUserId("7");
    // The answer is requested before the logout, since an empty agent reports at once and needs no
    // message from the phone.
    const auto logout = hub.Callback.onLogout.Next();
    hub.Account()->callLogout("");
    EXPECT_EQ(logout.Answer(), hub.Account());
    EXPECT_FALSE(hub.userInfo.GetUserId());
}

TEST_F(Agents, AreLinkedInOrderAndOnlyAccountsAndStoresAreWaitedFor) {
    AddAccount(VantorAccountAgent::AndroidAccountAgent);
    AddAccount(VantorAccountAgent::AndroidAccountAgent, UniversalSdkType::Apple);
    // The parameters travel as JSON text in the link call; the account without any sends an empty
    // string.
    build.accountAgentConfigs[1].sdkParams["appId"] = "5";
    build.specialAgentConfigs = {
        ConfigOf<SpecialAgentConfig>(VantorSpecialAgent::AndroidSpecialAgent, AndroidAgentType::ScriptedSpecial)};
    AgentHub& hub = MakeHub();
    // A second report repeats the whole linking in the same order: accounts first, then the
    // special agent, and callInitSdk last.
    for (int report = 0; report < 2; ++report) {
        Deliver("", "recvAndroidAgentCreated");
        EXPECT_THAT(
            phone->TakeCalls(),
            ElementsAre("activity.getUnlinkAgent(com.pandrel.sdk.agent.ScriptedAccountAgent)",
                        "agent.callLinkAgent(AgentHub/AndroidAccountAgent_0, )", HasSubstr("ScriptedAccount"),
                        "agent.callLinkAgent(AgentHub/AndroidAccountAgent_1, {\n  \"appId\": \"5\"\n})",
                        HasSubstr("ScriptedSpecial"), HasSubstr("AndroidSpecialAgent_0"), "activity.callInitSdk()"));
    }
    // The hub is ready when both accounts have reported. The special agent never reports here,
    // which shows that it is not waited for.
    Deliver("AndroidAccountAgent_0", "recvSdkInitSuccess");
    EXPECT_FALSE(hub.Inited());
    Deliver("AndroidAccountAgent_1", "recvSdkInitSuccess");
    EXPECT_TRUE(hub.Inited());

    const auto failure = hub.Callback.onLoginFail.Next();
    Deliver("AndroidAccountAgent_1", "recvLoginFail", "no");
    // The number in AndroidAccountAgent_1 leads to the second configured account, the Apple one. A
    // bare text becomes the error's message, under the code DefaultError.
    EXPECT_EQ(failure.Answer().agent, hub.GetAccountAgent(UniversalSdkType::Apple));
    EXPECT_EQ(failure.Answer().error.errorCode + " " + failure.Answer().error.message, "DefaultError no");
}

TEST_F(Agents, WhatIsMissingIsLoggedAndDoesNothing) {
    const ExpectedLog type("Cannot Find Type"), skipped("Class Not Fount: CoreKit.Agent.SteamAccountAgent");
    const ExpectedLog link("AndroidAdAgent_0 Link Failed"), call("AndroidAdAgent's AndroidAgent not linked");
    const ExpectedLog method("Method not found : callShowAd in AndroidAdAgent");
    AddAccount(VantorAccountAgent::SteamAccountAgent);
    AddAds(VantorAdAgent::AndroidAdAgent);
    AgentHub& hub = MakeHub();
    // Has to come after MakeHub, which sets a valid answer. With none, the ad agent stays
    // unlinked.
    phone->answers["getUnlinkAgent"] = {};
    // The phone would say yes, so the false below shows that an unlinked agent does not use its
    // answer.
    phone->answers["callIsAdReady"] = true;
    Deliver("", "recvAndroidAgentCreated");
    // No empty account steps in when one was configured but its class is missing.
    EXPECT_EQ(hub.Account(), nullptr);
    EXPECT_FALSE(hub.Ad()->callIsAdReady("Day End"));
    // The agent has a callShowAd for the game, but the phone cannot reach it by message: only a
    // log line follows.
    Deliver("AndroidAdAgent_0", "callShowAd");
    Deliver("Nobody_0", "recvLogin");
}

// Forwards the call to the phone, so that the test can see in the log when orders are consumed.
struct ConsumingPayAgent : EmptyPayAgent {
    using EmptyPayAgent::EmptyPayAgent;
    void callConsumeAllOrders() override { Call("callConsumeAllOrders"); }
};

TEST_F(Agents, TheRoleGathersWhatItIsToldAndAConfirmedLoginConsumesOrders) {
    AddAccount(VantorAccountAgent::AndroidAccountAgent);
    build.payAgentConfigs = {ConfigOf<PayAgentConfig>(VantorPayAgent::AndroidPayAgent, AndroidAgentType::ScriptedPay)};
    // Registered under the configured agent's name before the hub is made, so that the hub builds
    // this class.
    app.Get<AgentLinker>().Add<ConsumingPayAgent>("AndroidPayAgent");
    AgentHub& hub = LinkedHub();
    hub.callEnterServer("1", "North");
    // An empty server name keeps the earlier one: the id moves on to 2 while the name stays North.
    hub.callEnterServer("2", "");
    hub.callRoleLevelUp("9");
    phone->TakeCalls();
    // An empty user name, by contrast, is stored, and appears as "" where values that were never
    // set appear as null.
    hub.userInfo.SetUserName("");
    hub.Account()->callLoginConfirmSuccess("x");
    EXPECT_THAT(phone->TakeCalls(), ElementsAre(R"(agent.callLoginConfirmSuccess({
  "ServerId": "2",
  "ServerName": "North",
  "RoleId": null,
  "RoleName": null,
  "RoleLevel": "9",
  "UserId": null,
  "UserName": "",
  "ThirdPartyUserId": null,
  "Extra": null
}, x))",
                                                "agent.callConsumeAllOrders()"));
}

TEST_F(Agents, AChannelsLoginNamesThePlayer) {
    AddAccount(VantorAccountAgent::ShangYouAccountAgent);
    AgentHub& hub = LinkedHub();
    std::string heard;
    hub.Callback.onLogin.Listen(*this, [&](auto&) { heard += "login "; });
    hub.Callback.onSdkAccountIsNull.Listen(*this, [&](auto& answer) { heard += "nobody in " + answer; });
    const auto login = [&](const char* answer) { Deliver("ShangYouAccountAgent_0", "recvLogin", answer); };

    // The channel's uid becomes the user id, and the number in UserId becomes the third-party id
    // "5". The plain text in SdkLoginDetail does not reach the extra info.
    login(R"({"UserId":5,"ChannelUid":"c","ChannelId":"11","SdkLoginDetail":"d"})");
    EXPECT_EQ(hub.userInfo.GetUserId(), "c");
    EXPECT_EQ(hub.userInfo.GetThirdPartyUserId(), "5");
    EXPECT_FALSE(hub.userInfo.GetExtra());
    // Here the channel id is a number and the detail an object, which is kept as JSON text.
    // Without a ChannelUid the user id goes back to null instead of keeping "c".
    login(R"({"UserId":"u","ChannelId":23,"SdkLoginDetail":{"a":1}})");
    EXPECT_EQ(hub.userInfo.GetExtra(), R"({"a":1})");
    EXPECT_THAT(hub.userInfo.ToString(), HasSubstr(R"("UserId": null)"));
    // Text that cannot be read still raises onLogin, followed by onSdkAccountIsNull with the raw
    // answer.
    login("rubbish");
    EXPECT_EQ(heard, "login login login nobody in rubbish");
}

TEST_F(Agents, AnAdsCallbacksRunOnceInALaterFrameAtEveryShowing) {
    AddAds(VantorAdAgent::Game4399AdAgent);
    BaseAdAgent& ads = *LinkedHub().Ad();
    std::string heard;
    const auto note = [&](const char* what) { return [&heard, what] { heard += what; }; };
    const auto answer = [&](const char* method) { Deliver("Game4399AdAgent_0", method, "any"); };

    phone->answers["callIsAdReady"] = false;
    // The name matches "Day End" despite its case and missing space. The ad is not ready, so it is
    // loaded, the result is false and the third callback runs.
    EXPECT_FALSE(ads.callShowAdOrLoad("dayend", {}, note("later "), {}));
    ads.callShowAd("dayend", note("complete "), note("fail "), note("close "));
    EXPECT_THAT(phone->TakeCalls(), ElementsAre("agent.callIsAdReady(1, Banner)", "agent.callLoadAd(1, Banner)",
                                                "agent.callShowAd(1, Banner)"));
    answer("recvAdComplete");
    // The completion has been reported but waits for a later frame; the next Deliver runs it.
    EXPECT_EQ(heard, "later ");
    // The repeated completion and the failure after it are ignored. The close is still queued when
    // the loop ends, and runs during the next delivery although new callbacks have been set by
    // then.
    for (const char* method : {"recvAdComplete", "recvAdFail", "recvAdClose"}) answer(method);

    ads.callShowAd("dayend", {}, note("second fail"), {});
    // The second failure adds no callback of its own, but its delivery runs the one that the first
    // has queued.
    for (const char* method : {"recvAdShow", "recvAdFail", "recvAdFail"}) answer(method);
    EXPECT_EQ(heard, "later complete close second fail");
}

TEST_F(Agents, AdsDifferInThrottleSuffixAndOneArgument) {
    AddAds(VantorAdAgent::AndroidAdAgent);
    AddAds(VantorAdAgent::ShangYouAdAgent);
    AgentHub& hub = LinkedHub();
    // The loads come 0, 0.01, 0.06 and 0.11 after the start, and only two of the four reach the
    // phone.
    for (const double pause : {0.0, 0.01, 0.05, 0.05}) {
        app.time.Advance(pause);
        hub.Ad()->callLoadAd("Day End");
    }
    // The Android agent turns "1" into false, while the channel's agent below passes it on
    // unchanged.
    hub.Ad()->callSetAdPersonalized("1");
    EXPECT_THAT(phone->TakeCalls(), ElementsAre("agent.callLoadAd(1, Banner)", "agent.callLoadAd(1, Banner)",
                                                "agent.callSetAdPersonalized(false)"));

    auto& channel = *hub.GetAgent<ShangYouAdAgent>();
    // On this channel "Day End" stands for the entry with the suffix _OPPO, so ad 2 is shown and
    // loading all ads leaves the plain entry out. The channel id is asked for only once in the
    // three calls.
    phone->answers["callGetChannelId"] = "11";
    channel.callShowAd("Day End", {}, {}, {});
    channel.callSetAdPersonalized("1");
    channel.callLoadAllAd();
    EXPECT_THAT(phone->TakeCalls(),
                ElementsAre("agent.callGetChannelId()", "agent.callShowAd(2, Splash)", "agent.callSetAdPersonalized(1)",
                            AllOf(HasSubstr("day end_OPPO"), Not(HasSubstr("Day End")))));
}

TEST_F(Agents, TheNativeAgentResetsItsCounterAndQuits) {
    MakeHub();
    app.Get<BaseNativeAgent>().onStartGame("");
    EXPECT_EQ(ReadFile(app.folder / "player/order_restore_times"), "0");
    bool quit = false;
    app.Get<CommonUiUtil>().ApplicationQuit.Listen(*this, [&] { quit = true; });
    Deliver("BaseNativeAgent_0", "recvConfirmExit");
    EXPECT_TRUE(quit);
}

TEST_F(Agents, OnlyOtherThreadsAreAttachedAndAlwaysDetached) {
    AgentHub& hub = MakeHub();
    // On the main thread the function runs without attaching, so the counts below come from the
    // other thread alone.
    hub.CallJNIWithSafeThread([] {});
    // The exception has to reach the caller and the thread must still be detached. Joining first
    // makes the counts final.
    std::thread([&] { EXPECT_THROW(hub.CallJNIWithSafeThread([] { throw NativeError("x"); }), NativeError); }).join();
    EXPECT_EQ(phone->attachments, 1);
    EXPECT_EQ(phone->detachments, 1);
}

}  // namespace agent_hub_test
