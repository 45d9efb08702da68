#include "online/realname/engine/easy_real_name_agent.h"

#include <gmock/gmock.h>

#include <chrono>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "engine/files/files.h"
#include "engine/object/scenes.h"
#include "online/accounts/account_fixture.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/realname/engine/identity_fetch.h"
#include "online/realname/engine/real_name_ui_util.h"
#include "online/realname/engine/vantor_real_name.h"
#include "online/realname/net/base_api.h"
#include "online/realname/net/net_pack.h"
#include "online/realname/records/play_time_purchase_data.h"
#include "online/realname/records/real_name_sundry.h"
#include "online/scripted_peer.h"

namespace easy_real_name_agent_test {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

const std::string Name = "王小明", MinorsNumber = "110105201203100006", AdultsNumber = "11010519910101000X";
constexpr int64_t MinorsBirth = 1331308800, AdultsBirth = 662659200;
constexpr DateTime FridayEvening = MakeDateTime(2023, 4, 21, 20, 30), Monday = MakeDateTime(2023, 4, 17, 12);

struct NamedDevice : CommonWrapper {
    using CommonWrapper::CommonWrapper;
    std::string ChannelName_DeviceId() const override { return "test_device"; }
};

RealNameConfig AllOn() {
    RealNameConfig config;
    config.IsOpenRealNameTotalFunction = config.IsOpenPlayTimeAddition = config.IsOpenCADPALimit = true;
    config.AgeOfCADPA = 8;
    config.RealNameVerifyType = RealNameVerifyType::ServerCheck;
    config.ChildrenPlayDayLimit = {{0, 18, 5, 20, 21, true}};
    config.ChildrenPurchaseLimit = {{8, 16, 50, 200, true}};
    config.RemindMinutes = {{5, true}, {10, true}, {20, false}};
    config.ChildrenAdditionUploadData.need = true;
    config.LocalCheckThreshold = {"LocalCheckThresholdTag", 5};
    return config;
}

// The tests can decide the answers of the identity server.
class EasyRealNameAgentTest : public AccountFixture {
protected:
    using Reply = std::function<void(NetPack&)>;

    EasyRealNameAgentTest() {
        peer.On("/client_rpc", [this](const PeerRequest& request) {
            const RpcEnum operation = NetPack(request.body).OpCode();
            const std::scoped_lock lock(_mutex);
            ++_asked[operation];
            NetPack reply(operation);
            if (const auto found = _replies.find(operation); found != _replies.end()) {
                found->second(reply);
            } else {
                reply.WriteUInt16(uint16_t(Err::Not_found));
            }
            return PeerAnswer::Ok(reply.Buffer());
        });
    }

    void On(RpcEnum operation, Reply reply) {
        const std::scoped_lock lock(_mutex);
        _replies[operation] = std::move(reply);
    }
    int Asked(RpcEnum operation) {
        const std::scoped_lock lock(_mutex);
        return _asked[operation];
    }

    static Reply Code(Err err) {
        return [=](NetPack& reply) { reply.WriteUInt16(uint16_t(err)); };
    }
    static Reply Identity(int64_t birth, bool isPending = false) {
        return [=](NetPack& reply) {
            reply.WriteUInt16(uint16_t(Err::Success));
            reply.WriteInt64(birth);
            reply.WriteUInt8(1);
            reply.WriteUInt32(5);
            reply.WriteString("***");
            reply.WriteBool(isPending);
        };
    }

    EasyRealNameAgent& Begin(RealNameConfig config, DateTime now) {
        Start();
        app->Get<CommonAgent>().SetConfig(CommonConfig{.GameName = "ardentide"}, true);
        app->Get<CommonAgent>().SetWrapper(std::make_unique<NamedDevice>(app->device), true);
        if (config.DefaultRealNameSvr.empty()) config.DefaultRealNameSvr = "127.0.0.1:" + std::to_string(peer.Port());
        app->Get<RealNameSettings>().SetConfig(std::move(config), true);
        app->Get<RealNameSundry>().fixedNow = now;
        WriteDownWindows();
        return app->Get<EasyRealNameAgent>();
    }
    EasyRealNameAgent& BeginAndStart(DateTime now, RealNameConfig config = AllOn()) {
        EasyRealNameAgent& agent = Begin(std::move(config), now);
        app->Await(agent.Start());
        return agent;
    }

    // Advances the clock that delays depend on.
    void Pass(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.25) {
            app->time.Advance(0.25);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
            app->Need<MainThread>().RunQueued();
        }
    }

    void SetNow(DateTime now) { app->Get<RealNameSundry>().fixedNow = now; }
    PlayerBirthNameDatas& Identities() { return app->Get<PlayerBirthNameDatas>(); }
    PlayTimePurchaseDatas& History() { return app->Get<PlayTimePurchaseDatas>(); }
    std::vector<std::string> Seen() { return std::exchange(_seen, {}); }

private:
    std::mutex _mutex;  // Guards _replies and _asked.
    std::map<RpcEnum, Reply> _replies;
    std::map<RpcEnum, int> _asked;
    std::vector<std::string> _seen;

protected:
    ScriptedPeer peer;     // Declared after the maps above, because its threads use them.
    DialogRequest dialog;  // The last dialog.

private:
    void WriteDownWindows() {
        auto& windows = app->Get<RealNameUiUtil>();
        windows.ShowRealNameWindowEvent.Listen(*this, [this](auto& from) { _seen.push_back("form for " + from); });
        windows.HideRealNameWindowEvent.Listen(*this, [this] { _seen.push_back("no form"); });
        windows.ShowPlayAdditionWindowEvent.Listen(*this, [this](auto&) { _seen.push_back("no play"); });
        windows.ShowPurchaseAdditionWindowEvent.Listen(*this, [this](auto&) { _seen.push_back("no purchase"); });
        auto& ui = app->Get<CommonUiUtil>();
        ui.ShowMsgAction.Listen(*this, [this](const MessageRequest& request) { _seen.push_back(request.msg); });
        ui.ShowNewDialogAction.Listen(*this, [this](const DialogRequest& request) {
            dialog = request;
            _seen.push_back("dialog " + request.title);
        });
        ui.RealNameQuit.Listen(*this, [this] { _seen.push_back("quit"); });
    }
};

TEST_F(EasyRealNameAgentTest, SwitchedOffItShowsAsksAndKeepsNothing) {
    EasyRealNameAgent& agent = BeginAndStart(Monday, RealNameConfig());
    for (int step = 0; step < 3; ++step) agent.Update(5);
    agent.PauseLogic(*this);
    agent.ResumeLogic(*this);
    agent.OnApplicationPause(true);
    agent.CheckCADPALimit({.ok = true}, true);
    app->Await(agent.GetRealNameInfo(false));
    agent.Destroy();
    EXPECT_TRUE(agent.IsInit());
    EXPECT_EQ(agent.CanPlay().secondsLeft, 86400);
    EXPECT_TRUE(agent.CanPurchase(1e6f, true).allowed);
    EXPECT_THAT(Seen(), IsEmpty());
    EXPECT_THAT(peer.Requests(), IsEmpty());
    EXPECT_FALSE(std::filesystem::exists(History().AllDataPath()));
}

TEST_F(EasyRealNameAgentTest, WhoIsUnknownMayNotPlayUntilHeHasSaidWhoHeIs) {
    EasyRealNameAgent& agent = BeginAndStart(Monday);
    EXPECT_THAT(Seen(), ElementsAre("form for logic"));
    agent.Update(5);
    EXPECT_THAT(Seen(), ElementsAre("form for logic", "no play"));

    On(RpcEnum::Rpc_center_nric_set, Identity(AdultsBirth));
    EXPECT_TRUE(app->Await(agent.VerifyRealNameInfo(Name + "\n", AdultsNumber, IdentifyType::IdCard)).ok);
    EXPECT_THAT(Seen(), ElementsAre("设置实名成功"));
    agent.Update(5);
    EXPECT_THAT(Seen(), IsEmpty());
    EXPECT_EQ(agent.PlayerType(), PlayerType::Adult);

    // Neither the log nor the file tells who the player is.
    Identities().Save();
    for (const std::string& secret : {Name, AdultsNumber}) {
        EXPECT_THAT(app->Get<KitLog>().FindLog(secret), IsEmpty());
        EXPECT_THAT(*ReadFile(Identities().AllDataPath()), testing::Not(HasSubstr(secret)));
    }

    // The next start knows the player's identity even without the server.
    RealNameConfig silent = AllOn();
    silent.DefaultRealNameSvr = "127.0.0.1:1";
    BeginAndStart(Monday, silent);
    app->Get<EasyRealNameAgent>().Update(5);
    EXPECT_THAT(Seen(), IsEmpty());
}

TEST_F(EasyRealNameAgentTest, AMinorIsWarnedOnceAndPlaysInHisHours) {
    EasyRealNameAgent& agent = BeginAndStart(FridayEvening);
    On(RpcEnum::Rpc_center_nric_set, Identity(MinorsBirth));
    const auto verify = [&] { return agent.VerifyRealNameInfo(Name, MinorsNumber, IdentifyType::IdCard); };
    Seen();

    // The identity is not sent if the dialog closes without an answer, or if the player chooses to enter it again.
    for (const auto& answer : {&DialogRequest::onUnanswered, &DialogRequest::onConfirm}) {
        const auto refused = verify();
        EXPECT_THAT(Seen(), ElementsAre("dialog 提示"));
        (dialog.*answer)();
        EXPECT_FALSE(app->Await(refused).ok);
        EXPECT_THAT(Seen(), ElementsAre("请重新输入实名信息"));
    }
    EXPECT_EQ(Asked(RpcEnum::Rpc_center_nric_set), 0);

    // A double tap counts once.
    const auto accepted = verify(), again = verify();
    EXPECT_THAT(Seen(), ElementsAre("dialog 提示"));
    dialog.onCancel();
    EXPECT_TRUE(app->Await(accepted).ok);
    EXPECT_TRUE(again.Done());
    EXPECT_EQ(Asked(RpcEnum::Rpc_center_nric_set), 1);

    // The player reads how long he may play. No time is counted meanwhile.
    EXPECT_THAT(Seen(), ElementsAre("dialog 提示", "设置实名成功"));
    EXPECT_THAT(dialog.content, HasSubstr("剩余时间30分钟"));
    EXPECT_TRUE(agent.IsPauseLogic());
    dialog.onConfirm();
    EXPECT_FALSE(agent.IsPauseLogic());

    for (int second = 0; second <= 20; second += 5) {
        SetNow(FridayEvening + std::chrono::seconds(second));
        agent.Update(5);
    }
    EXPECT_EQ(History().GetDailyPlayTime(), 20);
    SetNow(FridayEvening + std::chrono::minutes(30));
    agent.Update(5);
    EXPECT_THAT(Seen(), ElementsAre("no play"));
}

TEST_F(EasyRealNameAgentTest, BelowTheRatingNobodyPlaysEvenInTheHours) {
    RealNameConfig config = AllOn();
    config.AgeOfCADPA = 12;
    On(RpcEnum::Rpc_center_nric_birthday, Identity(MinorsBirth));
    EasyRealNameAgent& agent = BeginAndStart(FridayEvening, config);
    EXPECT_THAT(Seen(), ElementsAre("dialog 无法游玩该游戏"));
    EXPECT_THAT(dialog.content, HasSubstr("12+"));
    dialog.onCancel();
    agent.Update(5);
    EXPECT_THAT(Seen(), ElementsAre("no play"));
}

TEST_F(EasyRealNameAgentTest, ASilentServerHoldsUpNobodyForLong) {
    peer.On("/client_rpc", PeerAnswer::Hanging());
    EasyRealNameAgent& agent = Begin(AllOn(), Monday);
    const Task<> start = agent.Start();
    Pass(14);
    EXPECT_FALSE(agent.IsInit());
    Pass(2);
    EXPECT_TRUE(agent.IsInit());
    EXPECT_TRUE(start.Done());
}

TEST_F(EasyRealNameAgentTest, SaysThatTheServerCannotBeReached) {
    EasyRealNameAgent& agent = BeginAndStart(Monday);
    peer.On("/client_rpc", PeerAnswer::Closing());
    const auto verified = agent.VerifyRealNameInfo(Name, AdultsNumber, IdentifyType::IdCard);
    Pass(20);
    ASSERT_TRUE(verified.Done());
    EXPECT_EQ(verified.Answer().message, "无法连接到服务器，请稍后重试。");
}

TEST_F(EasyRealNameAgentTest, SettingsThatComeLateSwitchItOn) {
    EasyRealNameAgent& agent = BeginAndStart(Monday, RealNameConfig());
    RealNameConfig config = AllOn();
    config.DefaultRealNameSvr = "127.0.0.1:" + std::to_string(peer.Port());
    app->Get<RealNameSettings>().SetConfig(config, true);
    On(RpcEnum::Rpc_center_nric_birthday, Identity(AdultsBirth));
    agent.Update(5);
    EXPECT_FALSE(agent.IsInit());
    app->RunUntil([&] { return agent.IsInit(); });
    agent.Update(5);
    EXPECT_THAT(Seen(), IsEmpty());
    EXPECT_EQ(agent.PlayerType(), PlayerType::Adult);
}

TEST_F(EasyRealNameAgentTest, ACheckThatTakesItsTimeIsAskedAboutUntilItEnds) {
    EasyRealNameAgent& agent = BeginAndStart(Monday);
    On(RpcEnum::Rpc_center_nric_set, Code(Err::Net_err_try_again));
    On(RpcEnum::Rpc_center_nric_birthday, Identity(PlayerBirthNameData::DefaultBirthUnix, true));
    Seen();
    const auto checked = agent.VerifyRealNameInfo(Name, AdultsNumber, IdentifyType::IdCard);
    app->RunUntil([&] { return agent.IsPauseLogic(); });
    Pass(9);
    EXPECT_EQ(app->Await(checked).message, "实名认证中");
    EXPECT_FALSE(agent.IsPauseLogic());
    EXPECT_TRUE(Identities().IsPending());
    EXPECT_FALSE(agent.CanPlay().allowed);
    EXPECT_THAT(Seen(), ElementsAre("no form", "实名认证中"));

    On(RpcEnum::Rpc_center_nric_birthday, Identity(AdultsBirth));
    const int asked = Asked(RpcEnum::Rpc_center_nric_birthday);
    SetNow(Monday + std::chrono::minutes(4));
    agent.Update(5);
    SetNow(Monday + std::chrono::minutes(6));
    agent.Update(5);
    app->RunUntil([&] { return !Identities().IsPending(); });
    EXPECT_EQ(Asked(RpcEnum::Rpc_center_nric_birthday), asked + 1);
    EXPECT_THAT(Seen(), Contains("实名中信息认证成功"));
    EXPECT_TRUE(agent.CanPlay().allowed);
}

TEST_F(EasyRealNameAgentTest, AnAnswerBelongsToWhoHasAsked) {
    EasyRealNameAgent& agent = BeginAndStart(Monday);
    RealNameWrapper& player = app->Get<RealNameHost>().Wrapper();
    player.SetUid("1");
    On(RpcEnum::Rpc_center_nric_birthday, Identity(AdultsBirth));
    On(RpcEnum::Rpc_center_nric_set, Identity(AdultsBirth));
    for (const bool isTyped : {false, true}) {
        player.SetUid("1");
        const auto answer =
            isTyped ? agent.VerifyRealNameInfo(Name, AdultsNumber, IdentifyType::IdCard) : agent.GetRealNameInfo(false);
        player.SetUid("2");
        app->Await(answer);
        EXPECT_EQ(agent.PlayerType(), PlayerType::Visitor);
        player.SetUid("1");
        EXPECT_EQ(agent.PlayerType(), PlayerType::Adult);
        Identities().ClearData(Identities().Data());
    }

    // The next player does not have to wait for the last one's check.
    const auto verify = [&] { return agent.VerifyRealNameInfo(Name, AdultsNumber, IdentifyType::IdCard); };
    const auto first = verify();
    player.SetUid("2");
    EXPECT_TRUE(app->Await(verify()).ok);
    EXPECT_FALSE(app->Await(first).ok);
    EXPECT_EQ(agent.PlayerType(), PlayerType::Adult);
}

// The loading window closes after a few seconds, so the player can correct what is still being checked.
TEST_F(EasyRealNameAgentTest, ACorrectedIdentityIsCheckedToo) {
    EasyRealNameAgent& agent = BeginAndStart(Monday);
    On(RpcEnum::Rpc_center_nric_set, Identity(AdultsBirth));
    const auto first = agent.VerifyRealNameInfo(Name, AdultsNumber, IdentifyType::IdCard);
    const auto corrected = agent.VerifyRealNameInfo(Name + "明", AdultsNumber, IdentifyType::IdCard);
    EXPECT_TRUE(app->Await(corrected).ok);
    EXPECT_TRUE(first.Done());
    EXPECT_EQ(Asked(RpcEnum::Rpc_center_nric_set), 2);

    // A player who has signed out meanwhile leaves no question to the next one.
    agent.VerifyRealNameInfo(Name, AdultsNumber, IdentifyType::IdCard);
    const auto left = agent.VerifyRealNameInfo(Name, MinorsNumber, IdentifyType::IdCard);
    app->Get<RealNameHost>().Wrapper().SetUid("2");
    EXPECT_FALSE(app->Await(left).ok);
}

TEST_F(EasyRealNameAgentTest, FilesThatCannotBeOpenedFreeNobody) {
    On(RpcEnum::Rpc_center_nric_birthday, Identity(AdultsBirth));
    BeginAndStart(Monday);
    const std::vector<std::filesystem::path> files = {Identities().AllDataPath(), History().AllDataPath()};
    app.reset();
    for (const std::filesystem::path& file : files) {
        std::filesystem::remove(file);
        std::filesystem::create_symlink(file.filename(), file);  // Not even root can open a link to itself.
    }
    const ExpectedLog identities(files[0]), history(files[1]);

    On(RpcEnum::Rpc_center_nric_birthday, Code(Err::Not_found));
    EasyRealNameAgent& agent = BeginAndStart(Monday);
    agent.Update(5);
    agent.OnApplicationPause(true);
    EXPECT_THAT(Seen(), Contains("no play"));

    On(RpcEnum::Rpc_center_nric_birthday, Identity(AdultsBirth));
    app->Await(agent.GetRealNameInfo(false));
    agent.Update(5);
    EXPECT_EQ(agent.PlayerType(), PlayerType::Adult);
    EXPECT_THAT(Seen(), IsEmpty());
}

TEST_F(EasyRealNameAgentTest, AClockThatWasSetBackGainsNothing) {
    On(RpcEnum::Rpc_center_nric_birthday, Identity(MinorsBirth));
    EasyRealNameAgent& agent = BeginAndStart(FridayEvening);
    dialog.onConfirm();
    agent.Update(5);
    const auto after = [&](int seconds) {
        SetNow(FridayEvening + std::chrono::seconds(seconds));
        Seen();
        agent.Update(5);
        return Seen();
    };
    EXPECT_THAT(after(-5), IsEmpty());  // A small correction of the clock is allowed.
    EXPECT_THAT(after(-60), ElementsAre(HasSubstr("2023-04-21 12:30:00"), "form for logic"));
    EXPECT_THAT(after(-60), Contains("form for logic"));
    EXPECT_THAT(after(1), IsEmpty());
}

TEST_F(EasyRealNameAgentTest, EachPauseEndsWithItsOwner) {
    On(RpcEnum::Rpc_center_nric_birthday, Identity(MinorsBirth));
    EasyRealNameAgent& agent = BeginAndStart(Monday);
    EXPECT_TRUE(agent.IsPauseLogic());
    dialog.onUnanswered();
    Pass(0.25);
    EXPECT_FALSE(agent.IsPauseLogic());

    auto window = std::make_unique<Owner>();
    agent.PauseLogic(*window);
    agent.PauseLogic(*this);
    agent.ResumeLogic(*this);
    agent.ResumeLogic(*this);
    EXPECT_TRUE(agent.IsPauseLogic());
    Seen();
    agent.Update(5);
    EXPECT_THAT(Seen(), IsEmpty());
    window.reset();
    agent.Update(5);
    EXPECT_THAT(Seen(), ElementsAre("no play"));
}

TEST_F(EasyRealNameAgentTest, RemindsWhenAMarkIsPassed) {
    On(RpcEnum::Rpc_center_nric_birthday, Identity(MinorsBirth));
    EasyRealNameAgent& agent = BeginAndStart(FridayEvening);
    dialog.onConfirm();
    std::vector<int> marks;
    agent.RemindMinuteEvent.Listen(*this, [&](int minutes) { marks.push_back(minutes); });
    Seen();
    for (const int secondsLeft : {1500, 700, 620, 615, 200}) {
        SetNow(MakeDateTime(2023, 4, 21, 21) - std::chrono::seconds(secondsLeft));
        agent.Update(5);
    }
    EXPECT_THAT(marks, ElementsAre(10, 5));
    EXPECT_THAT(Seen(), ElementsAre(HasSubstr("剩余10分钟"), HasSubstr("剩余3分钟")));
}

TEST_F(EasyRealNameAgentTest, TheLargerTotalsOfAMinorCount) {
    On(RpcEnum::Rpc_center_nric_birthday, Identity(MinorsBirth));
    On(RpcEnum::Rpc_nric_online_time_get, [](NetPack& reply) {
        reply.WriteUInt16(uint16_t(Err::Success));
        reply.WriteInt32(8511);  // FridayEvening's date, in days since the start of 2000.
        reply.WriteInt32(600);
        reply.WriteFloat(120);
    });
    EasyRealNameAgent& agent = BeginAndStart(FridayEvening);
    EXPECT_EQ(History().GetDailyPlayTime(), 600);
    EXPECT_EQ(History().GetMonthPay(), 120);

    Seen();
    EXPECT_TRUE(agent.CanPurchase(50, true).allowed);
    agent.AddPurchase(50);
    agent.AddPurchase(-100);
    agent.AddPurchase(0);
    app->RunUntil([&] { return Asked(RpcEnum::Rpc_nric_online_time_set) > 0; });
    EXPECT_FALSE(agent.CanPurchase(31, true).allowed);
    EXPECT_THAT(Seen(), ElementsAre("no purchase"));

    // The next start still counts the purchase, although the server does not know of it.
    On(RpcEnum::Rpc_nric_online_time_get, Code(Err::Not_found));
    EXPECT_FALSE(BeginAndStart(FridayEvening).CanPurchase(31, false).allowed);
}

TEST_F(EasyRealNameAgentTest, AMinorWhoSignsInLaterBringsHisTotals) {
    EasyRealNameAgent& agent = BeginAndStart(FridayEvening);
    On(RpcEnum::Rpc_center_nric_birthday, Identity(MinorsBirth));
    On(RpcEnum::Rpc_nric_online_time_get, [](NetPack& reply) {
        reply.WriteUInt16(uint16_t(Err::Success));
        reply.WriteInt32(8500);  // The date of the totals below: 11 days before FridayEvening, in the same month.
        reply.WriteInt32(600);
        reply.WriteFloat(180);
    });
    app->Get<RealNameHost>().Wrapper().SetUid("1");
    app->Await(agent.GetRealNameInfo(false));
    agent.Update(5);
    app->RunUntil([&] { return History().GetMonthPay() == 180; });
    EXPECT_FALSE(agent.CanPurchase(30, false).allowed);
}

TEST_F(EasyRealNameAgentTest, TheHoursAreTheServersFromTheStart) {
    peer.On("/timestamp", [](const PeerRequest&) {
        std::this_thread::sleep_for(std::chrono::milliseconds(200));  // The identity arrives before the time.
        return PeerAnswer::Ok(std::to_string(RealNameSundry::Unix(FridayEvening)));
    });
    On(RpcEnum::Rpc_center_nric_birthday, Identity(MinorsBirth));
    EasyRealNameAgent& agent = Begin(AllOn(), Monday);
    app->Get<BaseApi>().SetSvrData(ServerType::login, ServerAddress{"127.0.0.1", uint16_t(peer.Port())});
    app->Get<RealNameSundry>().fixedNow.reset();
    app->Await(agent.Start());
    EXPECT_THAT(Seen(), ElementsAre("dialog 提示"));
    EXPECT_THAT(dialog.content, HasSubstr("剩余时间30分钟"));
}

TEST_F(EasyRealNameAgentTest, AnAdultStaysOneUntilTheServerSaysOtherwise) {
    RealNameConfig config = AllOn();
    config.LimitPlayerBirthDataMaxCache = {true, 30};
    const std::vector<std::pair<Reply, PlayerType>> cases{{Code(Err::Unknow_error), PlayerType::Adult},
                                                          {Code(Err::Not_found), PlayerType::Visitor},
                                                          {Identity(MinorsBirth), PlayerType::Children}};
    for (const auto& [reply, type] : cases) {
        On(RpcEnum::Rpc_center_nric_birthday, reply);
        EasyRealNameAgent& agent = Begin(config, Monday);
        Identities().Data().BirthUnix = AdultsBirth;
        Identities().Data().OriginUnix = RealNameSundry::Unix(Monday - std::chrono::days(31));
        const int asked = Asked(RpcEnum::Rpc_center_nric_birthday);
        app->Await(agent.Start());
        app->RunUntil([&] { return Asked(RpcEnum::Rpc_center_nric_birthday) > asked; });
        EXPECT_EQ(agent.PlayerType(), type);
    }
}

TEST_F(EasyRealNameAgentTest, AccountAndDeviceShareTheOlderPersonWhereTheyMay) {
    constexpr int64_t Nobody = PlayerBirthNameData::DefaultBirthUnix;
    struct Case {
        int64_t account, device;
        bool isSharedBack;
        int64_t accountAfter, deviceAfter;
    };
    const std::vector<Case> cases{
        {AdultsBirth, Nobody, false, AdultsBirth, AdultsBirth},
        {AdultsBirth, MinorsBirth, false, AdultsBirth, AdultsBirth},
        {MinorsBirth, AdultsBirth, false, MinorsBirth, AdultsBirth},
        {MinorsBirth, AdultsBirth, true, AdultsBirth, AdultsBirth},
    };
    Begin(AllOn(), Monday);
    app->Get<RealNameHost>().Wrapper().SetUid("1");
    for (const Case& each : cases) {
        for (const bool isAllowed : {false, true}) {
            RealNameConfig config = AllOn();
            config.LimitRealNameDataCopy = !isAllowed;
            config.IsSolveDeviceWithAccountCopy = each.isSharedBack;
            app->Get<RealNameSettings>().SetConfig(config, true);
            Identities().Data().BirthUnix = each.account;
            Identities().DeviceRealNameData().BirthUnix = each.device;
            app->Get<IdentityFetch>().SolveCopy();
            EXPECT_EQ(Identities().Data().BirthUnix, isAllowed ? each.accountAfter : each.account);
            EXPECT_EQ(Identities().DeviceRealNameData().BirthUnix, isAllowed ? each.deviceAfter : each.device);
        }
    }
}

TEST_F(EasyRealNameAgentTest, AnAccountWithoutIdentityTakesOverTheDevices) {
    RealNameConfig config = AllOn();
    config.LimitRealNameDataCopy = false;
    EasyRealNameAgent& agent = Begin(config, Monday);
    auto& host = app->Get<RealNameHost>();
    const auto signIn = [&](const std::string& uid, DataFrom source) {
        Identities().DeviceRealNameData().BirthUnix = AdultsBirth;
        Identities().DeviceRealNameData().DataFrom = source;
        host.Wrapper().SetUid(uid);
        return app->Await(app->Get<IdentityFetch>().DealDeviceAndAccountRealName());
    };
    signIn("1", DataFrom::Local);
    EXPECT_EQ(agent.PlayerType(), PlayerType::Adult);
    EXPECT_EQ(Asked(RpcEnum::Rpc_nric_copy_to), 0);
    signIn("2", DataFrom::PandrelServer);  // The server refuses to copy the identity.
    EXPECT_EQ(agent.PlayerType(), PlayerType::Visitor);
    EXPECT_EQ(Asked(RpcEnum::Rpc_nric_copy_to), 1);

    // Another player signs in just after the device's identity was fetched. He must not take it over.
    Identities().DeviceRealNameData().BirthUnix = MinorsBirth;
    Identities().DeviceRealNameData().DataFrom = DataFrom::Local;
    agent.GetRealNameEvent.Listen(*this, [&](const EasyRealNameAgent::FetchedRealName& fetched) {
        if (fetched.account.accountFrom == AccountFrom::DeviceId) host.Wrapper().SetUid("3");
    });
    app->Await(agent.Start());
    EXPECT_EQ(host.Wrapper().Uid(), "3");
    EXPECT_EQ(agent.PlayerType(), PlayerType::Visitor);
}

TEST_F(EasyRealNameAgentTest, TakesTheChannelsWordForItsOwnPlayerAlone) {
    RealNameConfig config = AllOn();
    config.RealNameInfoFrom = RealNameInfoFrom::Channel;
    EasyRealNameAgent& agent = BeginAndStart(Monday, config);
    agent.Update(5);
    EXPECT_THAT(Seen(), IsEmpty());  // The channel has not answered yet.

    auto& host = app->Get<RealNameHost>();
    host.OnChannelLoginSuccess.Raise("1");
    host.OnFetchChannelRealNameDataSuccess.Raise({true, Name, AdultsBirth});
    EXPECT_EQ(agent.PlayerType(), PlayerType::Adult);
    EXPECT_THAT(*ReadFile(Identities().AllDataPath()), testing::Not(HasSubstr(Name)));
    host.OnChannelLoginSuccess.Raise("2");
    host.OnFetchChannelRealNameDataSuccess.Raise({false, "", 0});
    agent.Update(5);
    EXPECT_THAT(Seen(), ElementsAre("form for logic", "no play"));
    host.OnChannelLoginSuccess.Raise("1");
    EXPECT_EQ(agent.PlayerType(), PlayerType::Adult);
    EXPECT_EQ(Asked(RpcEnum::Rpc_center_nric_birthday), 0);
}

TEST_F(EasyRealNameAgentTest, TheGamesOwnServerKnowsAMinorAgain) {
    RealNameConfig config = AllOn();
    config.DefaultRealNameSvr = "sought";
    for (const bool isKnown : {false, true}) {
        EasyRealNameAgent& agent = Begin(config, FridayEvening);
        ASSERT_EQ(app->Outcome(app->Sdk().Login()), LoginErrorCode::Ok);
        app->Get<RealNameHost>().Wrapper().SetUid(std::to_string(app->State().User.Id));
        app->Await(agent.Start());
        ASSERT_EQ(agent.PlayerType(), isKnown ? PlayerType::Children : PlayerType::Visitor);
        if (!isKnown) {
            const auto verified = agent.VerifyRealNameInfo(Name, MinorsNumber, IdentifyType::IdCard);
            dialog.onCancel();
            EXPECT_EQ(app->Await(verified).message, "设置实名成功");
        }
        Identities().Clear();
    }
}

TEST_F(EasyRealNameAgentTest, ChecksAsItsSettingsSay) {
    using enum RealNameVerifyType;
    using enum IdentifyType;
    constexpr const char *Success = "设置实名成功", *WrongName = "设置实名失败：姓名格式错误。",
                         *WrongBirth = "设置实名失败：请输入有效的出生日期。";
    struct Case {
        RealNameVerifyType check;
        IdentifyType document;
        std::string name, typed, answer;
        int age = 0;  // 0 if nothing is stored.
    };
    const std::vector<Case> cases{
        {NotCheck, IdCard, Name, "no number", Success, 25},
        {NotCheck, IdCard, "Wang", AdultsNumber, WrongName},
        {NotCheck, BirthDay, Name, "1990/13/2", Success, 25},
        {NotCheck, BirthDay, Name, "1990-1-2", WrongBirth},
        {ClientCheck, IdCard, Name, AdultsNumber, "验证成功", 32},
        {ClientCheck, IdCard, Name, "110105199002300001", "设置实名失败：身份证格式错误"},
        {ClientCheck, IdCard, Name + "2", AdultsNumber, WrongName},
        {ClientCheck, BirthDay, Name, "1990/1/2", Success, 33},
        {ClientCheck, BirthDay, Name, "1990/2/30", WrongBirth},
        {ServerCheck, IdCard, Name, "100105200001010006", "设置实名失败：身份证格式错误。"},
        {ServerCheck, IdCard, " ", AdultsNumber, "设置实名失败：请填写有效的姓名。"},
        {ServerCheck, BirthDay, Name, "2030/1/1", WrongBirth},
        {ServerCheck, Passport, Name, "E12345678", "设置实名失败"},
        {ServerCheck, Outseas, Name, "E12345678", "设置实名失败"},
    };
    EasyRealNameAgent& agent = BeginAndStart(Monday);
    for (const Case& each : cases) {
        RealNameConfig config = AllOn();
        config.RealNameVerifyType = each.check;
        app->Get<RealNameSettings>().SetConfig(config, true);
        const auto outcome = app->Await(agent.VerifyRealNameInfo(each.name, each.typed, each.document));
        EXPECT_EQ(outcome.message, each.answer) << each.typed;
        EXPECT_EQ(outcome.ok, each.age > 0) << each.typed;
        EXPECT_EQ(Identities().IsVerified() ? Identities().RealAge() : 0, each.age) << each.typed;
        Identities().Clear();
    }
    EXPECT_EQ(Asked(RpcEnum::Rpc_center_nric_set), 0);
}

TEST_F(EasyRealNameAgentTest, ItsDriverUpdatesItEveryFiveSeconds) {
    EasyRealNameAgent& agent = Begin(AllOn(), Monday);
    Scenes& scenes = app->Get<Scenes>();
    const Ref<VantorRealName> driver = scenes.KeptRoot().Add<VantorRealName>();
    int starts = 0;
    driver->BeforeRealNameAgentInit.Listen(*this, [&] { ++starts; });
    const auto updateAfter = [&](double seconds) {
        app->time.Advance(seconds);
        scenes.Start();
        scenes.Update();
        return Seen();
    };
    EXPECT_THAT(updateAfter(7), IsEmpty());
    app->RunUntil([&] { return agent.IsInit(); });
    EXPECT_THAT(updateAfter(4.5), ElementsAre("form for logic"));
    EXPECT_THAT(updateAfter(1), ElementsAre("form for logic", "no play"));
    EXPECT_THAT(updateAfter(1), IsEmpty());
    EXPECT_EQ(starts, 1);
}

}  // namespace easy_real_name_agent_test
