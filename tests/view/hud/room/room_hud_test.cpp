#include <gmock/gmock.h>

#include "engine/ui/text/input_field.h"
#include "online/multiplayer/kcp_web_services.h"
#include "online/multiplayer/remote_server.h"
#include "sim/building/resource_model.h"
#include "sim/commands/command_message.h"
#include "sim/data/localization.h"
#include "sim/map/map_controller.h"
#include "sim/map/map_grid.h"
#include "sim/match/resource_exchange.h"
#include "sim/match/room/battle_manager.h"
#include "sim/match/room/chat_messages.h"
#include "sim/match/room/online_player_info_manager.h"
#include "sim/match/room/room_signals.h"
#include "sim/units/enemies/wave_alerts.h"
#include "view/guide/guide_system.h"
#include "view/hud/alerts/issue_node.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/room/mini_map_signals.h"
#include "view/hud/room/opponent_info_view.h"
#include "view/hud/room/resource_exchange_panel.h"
#include "view/hud/room/room_signal_views.h"
#include "view/test_backend.h"
#include "view/test_room_scene.h"
#include "view/texts/language_setting.h"
#include "view/ui/framework/screens/alert_views.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/widgets/followers/scene_follower_inside_screen.h"
#include "view/ui/widgets/hints/hint_text.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/hints/message_view.h"

namespace room_hud_test {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::SizeIs;

struct CooperativeHud : testing::Test {
    TestRoomScene game{GameMode::Cooperation};
};

struct BattleHud : testing::Test {
    TestRoomScene game{GameMode::Battle};
};

TEST_F(CooperativeHud, ShowsEachModeItsOwnParts) {
    TestRoomScene battle(GameMode::Battle);
    EXPECT_TRUE(game.IsShown("ResourceExchangeBtn"));
    EXPECT_FALSE(game.IsShown("BattleCardBtn"));
    EXPECT_EQ(game.Named("signals").ChildCount(), RoomSignals::SignalCount);
    for (const Ref<RectTransform>& signal : game.Named<RectTransform>("signals").Children())
        EXPECT_TRUE(game.Named<ScreenObstacles>("EnemyHints").Cover(signal->WorldRect())) << "no sign lies below it";
    EXPECT_FALSE(game.IsShown("opponent"));

    EXPECT_FALSE(battle.IsShown("ResourceExchangeBtn"));
    EXPECT_TRUE(battle.IsShown("BattleCardBtn"));
    EXPECT_EQ(battle.Named("signals").ChildCount(), 0);
    EXPECT_TRUE(battle.IsShown("opponent"));

    TestMatchScene alone;
    alone.Frames(2);
    EXPECT_FALSE(alone.app.Need<Scenes>().Find("ChatView"));
    EXPECT_FALSE(alone.Named("tasks_btn").IsActive());
}

// The three buttons of a room leave little space for the alarm.
TEST_F(CooperativeHud, TellsOfAnAttackOnTheHallBesideTheNextWave) {
    auto& bus = game.Scene().Need<EventBus>();
    const IssueData attack = {.Count = 1, .hallHealth = 99};
    for (const auto language : {Localization::English, Localization::Chinese}) {
        game.app.Need<LanguageSetting>().Choose(language);
        bus.Ask<SHOW_ENEMY_PROMPT>({.textKey = "enemy_attacking_alert"});
        bus.Dispatch<SEND_GAME_ISSUE_LIST>({});
        bus.Dispatch<SEND_GAME_ISSUE_LIST>({&attack});
        game.Frames(40);  // Until both animations are over.
        const Rect hall = game.Named<RectTransform>("issues/issue_node").WorldRect();
        const Rect wave = game.Named<RectTransform>("enemy_prompt").WorldRect();
        EXPECT_GT(hall.width, 100);
        EXPECT_GT(wave.width, 100);
        EXPECT_LT(hall.Max().x, wave.x);
    }
}

// Markup that a player types is shown as plain text.
TEST_F(CooperativeHud, ShowsWhatTheOthersSay) {
    game.Play(0.2);
    EXPECT_FALSE(game.IsShown("chat_btn/news"));
    for (const std::string& words :
         {std::string("<size=90>Hello"), std::string("and </b>again"), std::string(100, 'W')})
        game.other.Need<ChatMessages>().InputSendChatMessage(words);
    game.Play(0.2);
    EXPECT_TRUE(game.IsShown("chat_btn/news"));

    game.Tap("chat_btn");
    game.Frames(2);
    EXPECT_FALSE(game.IsShown("chat_btn/news"));
    const auto lines = game.Named("ChatView").GetAllWithin<Label>();
    std::vector<std::string> said;
    for (const auto& line : lines) {
        said.push_back(line->ParsedText());
        EXPECT_FALSE(line->Overflows()) << said.back();
    }
    EXPECT_THAT(said, testing::IsSupersetOf({"<b>Wren</b>: <size=90>Hello", "<b>Wren</b>: and </b>again"}));

    InputField& field = game.Named<InputField>("ChatView/input/field");
    field.SetText("empty");
    game.Tap("ChatView/input/send");
    EXPECT_EQ(field.Text(), "empty") << "this word is no message";
    field.SetText(std::string(101, 'a'));
    game.Tap("ChatView/input/send");
    EXPECT_THAT(game.TextOf("hint_text/content/text"), HasSubstr("100"));
}

// A manipulated game can send thousands of gifts.
TEST_F(CooperativeHud, TellsOnlyOfSomeOfAThousandGifts) {
    const GiveResource gift{.playerId = 2, .targetPlayerId = 1, .key = "wood", .count = 100'000};
    game.Play(3);
    game.commands.assign(1000, {GiveResource::Id, CommandMessage::ToBytes(gift)});
    game.Play(0.2);
    EXPECT_THAT(game.app.Need<Scenes>().Root().GetAllWithin<HintText>(), SizeIs(10));
    EXPECT_EQ(game.Named("messages").ChildCount(), 10);
}

TEST_F(CooperativeHud, MarksThatAPlayerIsGone) {
    game.Play(3);
    EXPECT_FALSE(game.IsShown("players_btn/news"));
    for (int frame = 0; frame < 50; ++frame) {
        game.MakeFrame();
        game.Frame({}, 0.1);
    }
    EXPECT_TRUE(game.IsShown("players_btn/news"));
    game.Tap("players_btn");
    game.Frames(2);
    EXPECT_FALSE(game.IsShown("players_btn/news"));
}

TEST_F(CooperativeHud, TellsOfTheOtherDeviceBesideTheChat) {
    game.app.Make<KcpWebServices>(game.app);  // This service is not connected, so the notice is shown.
    game.Tap("chat_btn");
    for (const auto language : {Localization::English, Localization::Chinese}) {
        game.app.Need<LanguageSetting>().Choose(language);
        game.app.Need<EventBus>().Dispatch<ON_MATCH_MOVED>();
        game.Frames(3);
        ASSERT_TRUE(game.IsShown("cut_off/notice"));
        EXPECT_GT(game.RectOf("cut_off/notice").x, game.RectOf("ChatView").Max().x);
        EXPECT_FALSE(game.Named<Label>("cut_off/notice/text").Overflows());
    }
}

// The messages appear even though the list of players is closed.
TEST_F(CooperativeHud, SaysWhoIsAwayAndWhoIsBack) {
    std::vector<std::string> told;
    const auto listen = [&] {
        for (const auto& message : game.Named("messages").GetAllWithin<Label>()) {
            const std::string line = message->ParsedText();
            if (line.find("Wren") != std::string::npos && (told.empty() || told.back() != line)) told.push_back(line);
        }
    };
    const auto playWithout = [&](int seconds) {
        for (int frame = 0; frame < 10 * seconds; ++frame) {
            game.MakeFrame();
            game.Frame({}, 0.1);
            if (frame % 10 == 0) listen();
        }
    };
    game.Play(3);
    playWithout(4);
    EXPECT_THAT(told, testing::IsEmpty()) << "the connection may only have been cut for a moment";
    playWithout(20);
    EXPECT_THAT(told, ElementsAre("<b>Wren</b> is away"));

    while (game.other.Need<FrameSyncService>().CurrentFrameIndex() + 2 < game.nextFrame) game.other.Update(0.1);
    game.Play(3);
    listen();
    EXPECT_THAT(told, ElementsAre("<b>Wren</b> is away", "<b>Wren</b> is back"));
    game.Play(6);
    told.clear();
    playWithout(140);
    EXPECT_THAT(told, ElementsAre("<b>Wren</b> is away")) << "she may still come back";
}

// Wren leaves while the match is still opening. The player is told as soon as it is open.
TEST_F(CooperativeHud, SaysAtOnceWhoHasLeftForGood) {
    const auto playOn = [&] {
        for (int frame = 0; frame < 12; ++frame) {
            game.MakeFrame();
            game.Frame({}, 0.1);
        }
    };
    const HeartBeat farewell{.playerId = 2, .frameIndex = OnlinePlayerInfoManager::Farewell};
    game.commands.push_back({farewell.Id, CommandMessage::ToBytes(farewell)});
    RCLock& opening = game.app.Need<Scenes>().Root().GetScope().Get<GuideSystem>().LockGuideStep;
    opening.SetLocked(true);
    playOn();
    EXPECT_THAT(game.Named("messages").GetAllWithin<Label>(), testing::IsEmpty());
    opening.SetLocked(false);
    playOn();
    EXPECT_EQ(game.Named("messages").GetAllWithin<Label>().back()->ParsedText(), "<b>Wren</b> has left the match");
}

// If the backend's filter fails, the player's words return to the input field.
TEST_F(CooperativeHud, WhatHeSaysGoesThroughTheFilter) {
    constexpr char Filter[] = "/Game/ReplaceSensitiveWords";
    TestBackend backend(game);
    auto& field = game.Named<InputField>("ChatView/input/field");
    const auto& heard = game.other.Need<ChatMessages>().ChatMessageQueue();
    const auto say = [&](const char* words, const PeerAnswer& answer) {
        backend.On(Filter, answer);
        field.SetText(words);
        game.Tap("ChatView/input/send");
        EXPECT_EQ(field.Text(), "");
    };
    const auto hears = [&](size_t count) {
        return game.WaitFor([&] { return game.Play(0.1), heard.size() == count; });
    };
    game.Tap("chat_btn");
    game.Frames(2);
    say("You darn thing", PeerAnswer::Ok(R"({"needReplace":true,"text":"You **** thing"})"));
    ASSERT_TRUE(hears(1));
    say("Thank you", PeerAnswer::Ok(R"({"needReplace":false,"text":"ignored"})"));
    say("all", PeerAnswer::Ok(R"({"needReplace":false,"text":"ignored"})"));
    ASSERT_TRUE(hears(3));
    EXPECT_EQ(heard[0].Message, "You **** thing");
    EXPECT_EQ(heard[1].Message, "Thank you");
    EXPECT_EQ(heard[2].Message, "all");

    say("Anybody", PeerAnswer::Status(500));
    field.SetText("there?");
    ASSERT_TRUE(game.WaitFor([&] { return field.Text() != "there?"; }));
    EXPECT_EQ(field.Text(), "Anybody there?");
}

TEST_F(CooperativeHud, TheNextLineFollowsAtADesk) {
    TestBackend backend(game);
    backend.On("/Game/ReplaceSensitiveWords", PeerAnswer::Ok(R"({"needReplace":false})"));
    auto& field = game.Named<InputField>("ChatView/input/field");
    const auto type = [&](const char* words) {
        game.Frame([&](Input& input) { input.strokes = {{KeyStroke::Text, words}}; });
    };
    const auto typesOnAfter = [&](const char* words) {
        type(words);
        game.Frame([&](Input& input) { input.strokes = {{KeyStroke::Enter}}; });
        return field.IsFocused();
    };
    game.Tap("chat_btn");
    game.Frames(2);
    game.Tap("ChatView/input/field");
    game.MoveMouse({640, 300});
    for (const char* words : {"Hello", "Is anybody there?"}) EXPECT_TRUE(typesOnAfter(words));
    type("Look");
    EXPECT_EQ(field.Text(), "Look") << "while the filter still reads the others";
    game.Tap("ChatView/lines");
    game.Tap("ChatView/input/field");
    EXPECT_FALSE(typesOnAfter(" from a phone"));
}

TEST_F(CooperativeHud, SignalsAreDraggedOntoTheLandAndTheSmallMap) {
    std::vector<SendRoomSignalArg> heard;
    EventBus cues;
    cues.Listen<SEND_ROOM_SIGNAL>(game.app, [&](const SendRoomSignalArg& signal) { heard.push_back(signal); });
    const auto drag = [&](int signal, Vector2 to) {
        const Vector2 from = RectTransform::Of(*game.Named("signals").Child(signal)).WorldRect().Center();
        game.Drag(from, to - from);
        game.Play(0.1);
        game.other.Need<Cues>().RaiseOn(cues);
    };
    const Vector2 meadow{640, 300};
    drag(0, meadow);
    EXPECT_THAT(heard, testing::IsEmpty());  // Signals are refused in the first seconds.

    game.Play(5);
    drag(0, meadow);
    ASSERT_EQ(heard.size(), 1);
    EXPECT_EQ(heard[0].PlayerId, 1);
    EXPECT_TRUE(game.IsShown("signal_icon"));
    EXPECT_TRUE(game.IsShown("signal_icon_map"));
    EXPECT_EQ(game.TextOf("signal_hint/plate/name"), "Heron");

    drag(1, game.MiddleOf("minMapContainer/map/touch"));
    drag(2, game.MiddleOf("HeadquarterBtn"));  // Dropped on a button, a signal is not sent.
    ASSERT_EQ(heard.size(), 2);
    EXPECT_EQ(heard[1].SignalId, 1);
    const TileIndex town = game.GetMatch().Need<MapController>().GetMapCenter();
    EXPECT_LT(std::abs(heard[1].Index.x - town.x) + std::abs(heard[1].Index.y - town.y), 12);
    game.Play(3.5);
    EXPECT_FALSE(game.IsShown("signal_icon_map"));
    EXPECT_FALSE(game.IsShown("signal_hint"));
}

TEST_F(CooperativeHud, AFloodOfSignalsIsShownTenAtATime) {
    const Object& land = game.Named("Icons");
    const Object& map = game.app.Need<Scenes>().Find<MiniMapSignals>()->map->renderImage->GetObject();
    const auto countOn = [](const Object& holder) {
        return std::ranges::count_if(holder.Children(),
                                     [](const auto& child) { return bool(child->template Get<SignalIcon>()); });
    };
    const auto send = [&](int count) {
        for (; count > 0; --count) game.GetMatch().Need<Cues>().Tell<SEND_ROOM_SIGNAL>({2, 0, {30, 30}});
        game.Play(0.1);
    };
    send(500);
    EXPECT_EQ(countOn(land), 10);
    EXPECT_EQ(countOn(map), 10);
    game.Play(4.5);
    send(1);
    EXPECT_EQ(countOn(land), 1);
    EXPECT_EQ(countOn(map), 1);
}

TEST_F(CooperativeHud, TheHallsAlarmLeavesACallForHelpReadable) {
    game.Play(5);
    game.Named("hall_alarm").SetActive(true);
    game.Named<Label>("hall_alarm/text")
        .SetText(game.app.Need<Localization>().GetLocalizedStr("game_issue_hall_attacked", {"50"}));
    for (const auto& [width, height] : {std::pair(1280, 720), {2400, 1080}, {1280, 800}, {1024, 720}, {1024, 768}}) {
        game.screen.Resize(width, height);
        game.Play(5);
        game.other.Need<RoomSignals>().InputSendRoomSignal(0, game.GetMatch().Need<MapController>().GetMapCenter());
        game.Play(1);
        ASSERT_TRUE(game.IsShown("signal_hint"));
        EXPECT_TRUE(Intersection(game.RectOf("signal_hint/plate"), game.RectOf("hall_alarm")).IsEmpty())
            << width << "x" << height;
    }
}

TEST_F(CooperativeHud, ACallForHelpReachesAPlayerWhoBuilds) {
    game.Play(5);
    auto& placement = game.Scene().Need<BuildingPlacement>();
    placement.InitBuildingPlaceHolder(*game.GetMatch().Need<Configurator>().Get<BuildingConfig>().Find("house_0"));
    game.Play(0.5);
    game.other.Need<RoomSignals>().InputSendRoomSignal(0, game.GetMatch().Need<MapController>().GetMapCenter());
    game.Play(0.5);
    ASSERT_TRUE(game.IsShown("signal_hint"));
    EXPECT_EQ(game.TextOf("signal_hint/plate/name"), "<b>Wren</b>");
    EXPECT_TRUE(placement.PlaceHolder());
    EXPECT_TRUE(game.IsShown("building_confirm_view")) << "he goes on";
}

// "cancel" and "detail" are targets for a soldier group that is dragged out of the bar.
TEST_F(CooperativeHud, ARequestKeepsOffTheArmyAndTheButtons) {
    game.other.Need<ResourceExchange>().InputAskForResource("wood", 5);
    for (const auto& [width, height] : {std::pair(1280, 720), {2400, 1080}, {1280, 800}, {1024, 720}, {1024, 768}}) {
        game.screen.Resize(width, height);
        game.Play(0.3);
        const Rect request = game.RectOf("resource_exchange_request");
        for (const char* part : {"bar/groups", "SoldierGroup/cancel", "SoldierGroup/detail"})
            EXPECT_GT(request.x, game.RectOf(part).Max().x) << part << " at " << width;
        EXPECT_LT(request.Max().x, game.RectOf("ResearchBtnHolder").x) << width;
    }
}

TEST_F(CooperativeHud, NewsStandsAboveARequest) {
    const auto tell = [&] {
        MessageView::ShowMessage(game.Scene(), "Wave 3 sets out!");
        game.Play(0.5);
        return game.RectOf("message_text/holder").y;
    };
    const float usual = tell();
    game.other.Need<ResourceExchange>().InputAskForResource("wood", 5);
    game.Play(6);
    EXPECT_GE(tell(), game.RectOf("resource_exchange_request").Max().y);
    game.Tap("resource_exchange_request/refuse");
    game.Play(6);
    EXPECT_FLOAT_EQ(tell(), usual);
}

TEST_F(CooperativeHud, TheHallsAlarmLeavesTitlesReadable) {
    game.Play(5);
    game.Named("hall_alarm").SetActive(true);
    for (const char* panel : {"resource_exchange_panel", "internal_settings_panel"}) {
        const Ref<PanelBase> shown = game.Scene().Need<PanelSystem>().InstantiatePanelByKey(panel);
        for (const auto& [width, height] :
             {std::pair(1280, 720), {2400, 1080}, {1280, 800}, {1024, 720}, {1024, 768}}) {
            game.screen.Resize(width, height);
            game.Play(1);
            const std::string window = std::string(panel) + "/window";
            EXPECT_LE(game.RectOf(window + "/ribbon").Max().y, game.RectOf("hall_alarm").y) << panel << " at " << width;
            EXPECT_GE(game.RectOf(window).y, 0) << panel << " at " << width;
        }
        shown->Close();
        game.Play(1);
    }
}

TEST_F(CooperativeHud, NewsLiesOverNoWordsOfAnOpenWindow) {
    constexpr const char* News[] = {"resource_exchange_request", "signal_hint/plate", "hint_text/content"};
    for (const std::string panel : {"resource_exchange_panel", "internal_settings_panel"}) {
        game.Play(31);  // By then, the other player may ask again.
        game.other.Need<ResourceExchange>().InputAskForResource("wood", 5);
        const Ref<PanelBase> shown = game.Scene().Need<PanelSystem>().InstantiatePanelByKey(panel);
        int signal = 0;
        for (const auto& [width, height] : {std::pair(1280, 720), {2400, 1080}, {1024, 768}}) {
            game.screen.Resize(width, height);
            game.Play(3);
            game.other.Need<RoomSignals>().InputSendRoomSignal(signal++,
                                                               game.GetMatch().Need<MapController>().GetMapCenter());
            HintView::ShowHint(game.Scene(), "资源不足");
            game.Play(1);
            for (const char* news : News) {
                ASSERT_TRUE(game.IsShown(news)) << news;
                for (const Ref<Label>& words : shown->GetObject().GetAllWithin<Label>())
                    EXPECT_TRUE(Intersection(game.RectOf(news), words->GetRectTransform().WorldRect()).IsEmpty())
                        << news << " over " << words->ParsedText() << " at " << width;
            }
        }
        game.Tap("resource_exchange_request/refuse");
        game.Play(0.3);
        EXPECT_FALSE(game.IsShown("resource_exchange_request")) << "answered over " << panel;
        shown->Close();
    }
}

TEST_F(CooperativeHud, PlayersAskAndGive) {
    const auto stockOf = [](Match& match) { return match.Need<ResourceModel>().GetResourceLeftByKey("wood", false); };
    const int own = stockOf(game.GetMatch()), others = stockOf(game.other);
    game.other.Need<ResourceExchange>().InputAskForResource("wood", 5);
    game.Play(0.2);
    EXPECT_THAT(game.TextOf("resource_exchange_request/title"), HasSubstr("<b>Wren</b>"));
    game.Tap("resource_exchange_request/accept");
    game.Frame();
    EXPECT_FALSE(game.Named<Button>("resource_exchange_request/accept").interactable);
    game.commands.clear();  // The connection breaks before the answer has reached the server.
    game.Play(2);
    game.Tap("resource_exchange_request/accept");
    game.Play(0.3);
    EXPECT_FALSE(game.IsShown("resource_exchange_request"));  // All have answered.
    EXPECT_EQ(stockOf(game.GetMatch()), own - 5);
    EXPECT_EQ(stockOf(game.other), others + 5);

    game.Tap("ResourceExchangeBtn");
    game.Play(0.5);
    game.Tap("window/sheet/players/friends/resource_exchange_player_node");
    EXPECT_TRUE(game.IsShown("resource_exchange_panel"));  // Still open, because no resource is chosen yet.
    for (const auto& row : game.Named("resource_exchange_panel").GetAllWithin<ResourceExchangeResNode>())
        EXPECT_THAT(row->NameText->Text(), testing::Not(HasSubstr("banner"))) << "each player earns his own";
}

TEST_F(CooperativeHud, TellsOfNoOldGiftWhileFramesAreCaughtUp) {
    const auto give = [this] {
        game.other.Need<Commands>().Send(GiveResource{.targetPlayerId = 1, .key = "wood", .count = 5});
    };
    const auto isTold = [this] { return bool(game.app.Need<Scenes>().Find("hint_text")); };
    give();
    for (int frame = 0; frame < 3 * Match::MaxPlayingSpeed; ++frame) game.MakeFrame();
    game.Frame({}, 0.1);
    EXPECT_FALSE(isTold());
    game.Play(1.5);  // Long enough for the player's next heartbeat.
    EXPECT_FALSE(isTold());
    give();
    game.Play(0.2);
    EXPECT_TRUE(isTold());
}

TEST_F(CooperativeHud, TellsWhoIsThere) {
    game.Play(2);
    game.Tap("players_btn");
    game.Play(0.2);
    const Ref<Object> other = game.Named("OnlineUsersPanel/users").Child(1);
    const auto light = [&] { return other->FindWithin("light")->Get<Image>()->GetColor(); };
    const Color there = light();
    EXPECT_EQ(other->FindWithin("name")->Get<Label>()->ParsedText(), "<b>Wren</b>");
    game.other.Need<Commands>().Stop();
    game.Play(5);
    EXPECT_NE(light(), there);
}

TEST_F(BattleHud, NobodyTalksButAllListen) {
    game.Play(0.2);
    EXPECT_FALSE(game.Named<InputField>("ChatView/input/field").interactable);
}

TEST_F(BattleHud, NamesTheOpponentWhenNoPanelIsOpen) {
    const auto isNamed = [&] { return game.Scene().Need<UIViewSystem>().IsViewVisible<WarningAlertView>(); };
    game.Play(5);
    const Ref<PanelBase> panel = game.Scene().Need<PanelSystem>().InstantiatePanelByKey("battle_card_panel");
    game.Scene().Need<EventBus>().Ask<ON_NEW_OPPONENT>({2});
    game.Play(1);
    EXPECT_FALSE(isNamed());
    panel->Close();
    game.Play(1);
    ASSERT_TRUE(isNamed());
    EXPECT_THAT(game.TextOf("warning_alert_view/band/text"), HasSubstr("<b>Wren</b>"));
}

TEST_F(BattleHud, DrawsTheOpponentsTownAndItsEnemies) {
    game.Play(0.2);
    auto& view = game.Named<OpponentInfoView>("opponent");
    const auto draw = [&]() -> const Texture& {
        game.Play(0.2);
        view.ChangePlayerId(2);
        view.RenderTotalAtOnce();
        return *view.picture->texture;
    };
    const TileIndex hall = game.GetMatch().Need<MapController>().GetMapCenter(2);
    const float scale = float(view.MiniMapWidth) / float(game.GetMatch().Need<MapGrid>().Width());
    const TileIndex place = OpponentInfoView::ScaleIndex(hall, scale);
    const Color whole = draw().Pixel(place.x, place.y);
    EXPECT_EQ(whole.a, 1);

    constexpr int Column = 2, Row = 7, Count = 3;
    std::string enemies(100, '\0');
    enemies[Row * 10 + Column] = Count;
    game.other.Need<Commands>().Send(BuildingDamaged{.index = hall});
    game.other.Need<Commands>().Tell(SyncEnemyPos{.data = enemies});
    const Texture& picture = draw();
    EXPECT_NE(picture.Pixel(place.x, place.y), whole);
    const int block = view.MiniMapWidth / 10;
    int dots = 0;
    for (int cell = 0; cell < block * block; ++cell)
        dots += picture.Pixel(Column * block + cell % block, Row * block + cell / block).a > 0;
    EXPECT_GT(dots, 0);
    EXPECT_LE(dots, Count);  // Two dots may be at the same place.
}

TEST(OpponentInfoView, TellsWhoIsAwayFromWhoHasLost) {
    for (const bool hasFallen : {false, true}) {
        TestRoomScene game(GameMode::Battle);
        auto& view = game.Named<OpponentInfoView>("opponent");
        const auto isAway = [&] {
            view.ChangePlayerId(2);
            view.RenderTotalAtOnce();
            return view.away->IsActive();
        };
        game.Play(0.2);
        EXPECT_FALSE(isAway());
        const TileIndex hall = game.GetMatch().Need<MapController>().GetMapCenter(2);
        if (hasFallen) game.other.Need<Commands>().Send(BuildingDamaged{.index = hall});
        game.Play(0.2);
        game.other.Need<Commands>().Stop();
        game.Play(5);
        EXPECT_EQ(isAway(), !hasFallen);
    }
}

TEST(OpponentInfoView, ShrinksATown) {
    EXPECT_EQ(OpponentInfoView::ScaleIndex({11, 20}, 0.5f), (TileIndex{5, 10}));
    EXPECT_EQ(OpponentInfoView::ScaleInt(3, 0.5f), 2);
}

}  // namespace room_hud_test
