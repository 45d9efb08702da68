#include <gmock/gmock.h>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/building/resource_model.h"
#include "sim/core/data_util.h"
#include "sim/core/game_timer.h"
#include "sim/data/localization.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/map/map_model.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/wave_alerts.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/progress_events.h"
#include "view/building/building_selection.h"
#include "view/guide/guide_events.h"
#include "view/guide/guide_system.h"
#include "view/hud/status/game_info_view.h"
#include "view/hud/status/leader_buff_cards.h"
#include "view/hud/status/natural_resource_views.h"
#include "view/sound/heard_sounds.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/units/ringer.h"

namespace hud_status_test {

struct HudStatus : testing::Test {
    explicit HudStatus(GameMapType mapType = GameMapType::FreeMap) : game({.mapType = mapType, .seed = 1}) {}

    std::string TextOf(std::string_view path) { return game.Named<Label>(path).ParsedText(); }
    bool IsShown(std::string_view path) { return game.Named(path).IsActive(); }
    template <typename T>
    T& Rule() {
        return game.GetMatch().Need<T>();
    }
    TileIndex FindTree() {
        TileIndex tree = game.buildings.GetHeadquarter(Everybody)->index;
        while (!Rule<MapModel>().GetNrConfigByIndex(tree)) ++tree.x;
        return tree;
    }
    Ref<NaturalResourceIntroView> ShowTipForTree() {
        return ShowNaturalResourceIntroPanel(game.Scene(), *Rule<MapModel>().GetNrConfigByIndex(FindTree()));
    }

    TestTownScene game;
};

TEST_F(HudStatus, LetsThePlayerPauseAndHurry) {
    auto& timer = Rule<GameTimer>();
    std::vector<int> speeds;
    for (int tap = 0; tap < 4; ++tap) {
        game.Tap("timeControl/scaleBtn");
        speeds.push_back(timer.TimeScale());
    }
    EXPECT_THAT(speeds, testing::ElementsAre(2, 3, 1, 2));
    EXPECT_EQ(TextOf("scaleBtn/speed"), "x2");

    game.Tap("timeControl/playBtn");
    EXPECT_TRUE(timer.IsPause());
    timer.LockPause();  // An open panel pauses like this. The button must not end this pause.
    game.Tap("timeControl/playBtn");
    EXPECT_FALSE(timer.IsPausedByPlayer());
    EXPECT_TRUE(timer.IsPause());
}

TEST_F(HudStatus, TheSettingsStopTheTime) {
    game.Tap("settings_btn");
    game.Wait(0.5);
    const Fix before = Rule<GameTimer>().CurrentTime();
    game.Wait(20);
    EXPECT_EQ(Rule<GameTimer>().CurrentTime(), before);
    game.Tap("internal_settings_panel/window/buttons/back");
    game.Wait(1);
    EXPECT_GT(Rule<GameTimer>().CurrentTime(), before);
}

TEST_F(HudStatus, TheBackKeyOpensAndClosesTheSettings) {
    for (const bool opens : {true, false}) {
        game.Frame([](Input& input) { input.strokes = {{KeyStroke::Escape}}; });
        game.Wait(1);
        EXPECT_EQ(bool(game.app.Need<Scenes>().Find("internal_settings_panel")), opens);
    }
}

// If waves are close together, the prompt stays visible from one to the next.
TEST_F(HudStatus, AWaveThatSetsOutIsHeardThoughThePromptStays) {
    auto& events = game.Scene().Need<EventBus>();
    const auto isHeard = [&](const EnemyPromptArg& prompt) {
        const auto count = [&] { return std::ranges::count(HeardSounds(game.app), "sfk_promoption_show_1"); };
        game.Wait(0.05);  // A sound that is repeated too soon plays only once.
        const auto before = count();
        events.Ask<SHOW_ENEMY_PROMPT>(prompt);
        return count() > before;
    };
    events.Ask<SHOW_ENEMY_PROMPT>({.textKey = "enemy_generate_alert", .seconds = 20});
    EXPECT_FALSE(isHeard({.textKey = "enemy_generate_alert", .seconds = 15}));
    EXPECT_TRUE(isHeard({.textKey = "enemy_attacking_alert"}));
    EXPECT_FALSE(isHeard({.textKey = "enemy_generate_alert", .seconds = 40}));
    EXPECT_FALSE(isHeard({.textKey = "enemy_attacking_alert", .withSound = false})) << "the last wave";
}

TEST_F(HudStatus, TheTipForWhatGrowsThereGoesByItself) {
    const TileIndex hall = game.buildings.GetHeadquarter(Everybody)->index;
    const TileIndex tree = FindTree();
    Rule<MapGrid>().state[tree] = TileState::Unlocked;
    const auto isThere = [this] { return bool(game.app.Need<Scenes>().Find("nr_resource_intro_view")); };
    OnClickNaturalResource(game.Scene(), tree);
    game.Wait(5);
    EXPECT_TRUE(isThere());
    game.Wait(4);
    EXPECT_FALSE(isThere());
    OnClickNaturalResource(game.Scene(), tree);
    game.Wait(0.5);
    game.Scene().Need<CameraHolder>().ForcedCameraFocusOn(
        MapAlgorithms::GetTilePositionByTileIndex(hall + TileIndex{9, 0}), true);
    game.Wait(1);
    EXPECT_FALSE(isThere());
}

TEST_F(HudStatus, NoTipForTheLandLiesOverTheStock) {
    const auto tip = ShowTipForTree();
    const Rect stock = game.RectOf("ResourcePanel/stock");
    for (float y = 300; y < stock.y; y += 5) {
        tip->PlaceOver({stock.Center().x, y});
        const Rect place = game.RectOf("nr_resource_intro_view");
        ASSERT_TRUE(Intersection(place, stock).IsEmpty()) << y;
        ASSERT_FALSE(place.Contains({stock.Center().x, y - 1}) && place.Contains({stock.Center().x, y + 1})) << y;
    }
}

TEST_F(HudStatus, TheQuestionForATreeKeepsInsideTheWindowAndOffTheHud) {
    MapGrid& land = Rule<MapGrid>();
    for (const Vector2 pixel : {Vector2{650, 712}, {780, 690}, {700, 640}, {650, 560}, {4, 400}, {640, 100}}) {
        const Vector3 point = game.Scene().Get<CameraUtil>().GetScreenWorldPosition(pixel, 1);
        const TileIndex tree = MapAlgorithms::GetTileIndexByPosition(point);
        land.state[tree] = TileState::Unlocked;
        land.terrain[tree] = TileType::TREE_RES;
        game.TapAt(pixel);
        game.Wait(0.5);
        ASSERT_TRUE(game.app.Need<Scenes>().Find("resource_remove_confirm_view")) << pixel.x << " " << pixel.y;
        EXPECT_FALSE(game.app.Need<Scenes>().Find("nr_resource_intro_view"));
        const Rect question = game.RectOf("resource_remove_confirm_view/box");
        EXPECT_EQ(Enclosing(question, {0, 0, 1280, 720}), (Rect{0, 0, 1280, 720})) << pixel.x << " " << pixel.y;
        for (const char* part : {"ResourcePanel/stock", "TimeLinePanel", "enemy_prompt"})
            EXPECT_TRUE(Intersection(question, game.RectOf(part)).IsEmpty()) << pixel.x << " " << pixel.y << part;
        game.TapAt({640, 360});
        game.Wait(0.5);
    }
}

TEST_F(HudStatus, ATipForTheLandLeavesWhatItCoversToThePlayer) {
    const auto tip = ShowTipForTree();
    const Vector2 button = game.MiddleOf("ResearchBtn");
    tip->PlaceOver(button - Vector2{0, 20});
    game.Frame();
    ASSERT_TRUE(game.RectOf("nr_resource_intro_view").Contains(button));
    game.TapAt(button);
    game.Wait(0.3);
    EXPECT_FALSE(tip);
    EXPECT_TRUE(IsShown("research_resource_view"));
}

TEST_F(HudStatus, ATapOnTheDaysToComeSaysWhatTheirSignsMean) {
    const std::string words = game.app.Need<Localization>().GetLocalizedStr("hud_days_to_come");
    game.Tap("TimeLinePanel");
    game.Wait(0.3);
    ASSERT_TRUE(game.app.Need<Scenes>().Find("tool_tips_view"));
    EXPECT_EQ(TextOf("tool_tips_view/Content/Text"), words);
    game.TapAt({640, 300});
    game.Wait(0.5);
    EXPECT_FALSE(game.app.Need<Scenes>().Find("tool_tips_view"));
}

TEST_F(HudStatus, ATapOnAFigureSaysWhoItIs) {
    const TileIndex hall = game.buildings.GetHeadquarter(Everybody)->index;
    const TileIndex place = hall + TileIndex{6, -4};
    MapGrid& land = Rule<MapGrid>();
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(place, 5)) {
        land.terrain[tile] = TileType::LAND;
        land.state[tile] = TileState::Unlocked;
    }
    const auto tapPlace = [&](float above = 8) {
        const Vector3 point =
            game.Scene().Get<CameraUtil>().WorldToScreenPoint(MapAlgorithms::GetTilePositionByTileIndex(place));
        game.TapAt({point.x, point.y + above});
        game.Wait(0.3);
    };
    const auto isThere = [&] { return bool(game.app.Need<Scenes>().Find("nr_resource_intro_view")); };
    tapPlace();
    EXPECT_FALSE(isThere()) << "nobody stands there";
    game.Add("house_0", {6, -8});  // The bell ringer spawned below stops near this house.
    game.Scene().Need<EventBus>().Ask<SPAWN_RINGER>({place});
    game.Wait(1);
    const std::vector<Vector3> ringers = game.Scene().Need<RingerSystem>().Places();
    ASSERT_EQ(ringers.size(), 1u);
    const Vector3 ringer = game.Scene().Get<CameraUtil>().WorldToScreenPoint(ringers[0]);
    game.TapAt({ringer.x, ringer.y + 8});
    game.Wait(0.3);
    EXPECT_EQ(TextOf("nr_resource_intro_view/title"),
              game.app.Need<Localization>().GetLocalizedStr("figure_name_ringer"));
    EXPECT_EQ(game.Named("messages").ChildCount(), 1) << "it is announced once";
    game.Wait(15);  // The ringer has left, and the tip has closed.
    land.terrain[place] = TileType::TREE;
    Rule<EnemySpawnerSystem>().SpawnEnemyById({.Position = Standing(place), .Idle = true, .Direct = true});
    game.Wait(0.5);
    tapPlace();
    ASSERT_TRUE(isThere());
    const std::string& kind = Rule<EnemyModel>().GetEnemyConfigList()[0].key;
    EXPECT_EQ(TextOf("nr_resource_intro_view/title"), game.app.Need<Localization>().GetEnemyNameByKey(kind))
        << "the trees are behind it";

    tapPlace(-2);  // Below the tip.
    EXPECT_FALSE(isThere()) << "the next tap on the land only closes it";
    tapPlace();
    ASSERT_TRUE(isThere());
    const Vector3 house = game.Scene().Get<CameraUtil>().WorldToScreenPoint(
        MapAlgorithms::GetTilePositionByTileIndex(hall + TileIndex{6, -8}));
    game.TapAt({house.x, house.y});
    EXPECT_TRUE(game.Scene().Get<BuildingSelection>().Selected()) << "but one on a building is for that";
    game.Wait(0.3);
    EXPECT_FALSE(isThere());
}

TEST_F(HudStatus, ATapBesideTheQuestionForATreeIsNotLost) {
    const TileIndex hall = game.buildings.GetHeadquarter(Everybody)->index;
    const TileIndex tree = hall + TileIndex{5, -5}, other = hall + TileIndex{-5, -5}, ground = hall + TileIndex{0, -6};
    MapGrid& land = Rule<MapGrid>();
    for (const TileIndex tile : {tree, other, ground}) {
        land.state[tile] = TileState::Unlocked;
        land.terrain[tile] = tile == ground ? TileType::LAND : TileType::TREE_RES;
    }
    game.Add("house_0", {0, 5});
    game.Wait(0.5);
    const auto tap = [&](TileIndex tile) {
        const Vector3 point =
            game.Scene().Get<CameraUtil>().WorldToScreenPoint(MapAlgorithms::GetTilePositionByTileIndex(tile));
        game.TapAt({point.x, point.y});
        game.Wait(0.5);
    };
    const auto question = [&] { return game.app.Need<Scenes>().Find<ResourceRemoveConfirmView>(); };
    tap(tree);
    const Ref<ResourceRemoveConfirmView> first = question();
    ASSERT_TRUE(first);
    tap(other);
    EXPECT_FALSE(first);
    EXPECT_TRUE(question()) << "about the other one";
    tap(other);
    EXPECT_FALSE(question());
    tap(other);
    EXPECT_TRUE(question());
    tap(ground);
    EXPECT_FALSE(question());
    tap(tree);
    tap(hall + TileIndex{0, 5});
    EXPECT_FALSE(question());
    EXPECT_TRUE(game.Scene().Get<BuildingSelection>().Selected());
}

TEST_F(HudStatus, OpensWhatIsKnownOfTheMatchFromTheRimOfTheMap) {
    game.Wait(0.5);
    const Object& camera = game.Scene().Need<CameraHolder>().GetObject();
    const Vector3 view = camera.Position();
    game.Tap("info_btn");
    game.Wait(0.3);
    EXPECT_TRUE(game.app.Need<Scenes>().Find("game_info_view"));
    EXPECT_EQ(camera.Position(), view) << "the map has not taken the tap";
}

TEST(MatchInfo, TellsOfTheRulesThatHold) {
    const auto rulesIn = [](GameMode mode, GameMapType mapType) {
        TestTownScene game({.mode = mode, .mapType = mapType, .seed = 1, .difficulty = 2});
        game.Wait(0.5);
        game.Tap("info_btn");
        const GameInfoView& view = game.Named<GameInfoView>("game_info_view");
        const std::string rules = view.DifficultySelectionText->Text();
        return rules.empty() ? 0 : 1 + std::ranges::count(rules, '\n');
    };
    EXPECT_EQ(rulesIn(GameMode::Alone, GameMapType::FreeMap), 3);
    EXPECT_EQ(rulesIn(GameMode::Cooperation, GameMapType::OnlineMap), 2);
    EXPECT_EQ(rulesIn(GameMode::Battle, GameMapType::OnlineMap), 0);
    EXPECT_EQ(rulesIn(GameMode::Alone, GameMapType::EndlessMap), 0);
}

TEST(MatchInfo, CountsTheFreeBuildingsThatAreLeft) {
    constexpr int BrightPupils = 5, AHouseToBegin = 8;
    TestTownScene game({.seed = 1, .randomBuffs = {BrightPupils, AHouseToBegin}});
    EXPECT_THAT(GetLastingLeaderBuffs(game.Scene()), testing::ElementsAre(BrightPupils, AHouseToBegin));
    auto& stock = game.match.Need<ResourceModel>();
    for (const char* building : {"house_0", "farmland_0"})
        stock.AddFreeBuilding(building, -stock.GetFreeBuildingCountByKey(building));
    EXPECT_THAT(GetLastingLeaderBuffs(game.Scene()), testing::ElementsAre(BrightPupils));
    stock.AddFreeBuilding("house_0", 2);
    game.Wait(0.5);
    game.Tap("info_btn");
    const auto boons = game.Named("game_info_view").GetAllWithin<GameInfoLeaderBuffNode>();
    ASSERT_EQ(boons.size(), 2u);
    EXPECT_EQ(boons[1]->descText->ParsedText(), "Free to build: Cottage ×2\n");
}

TEST_F(HudStatus, TellsOfTheNextWaveAndTheDay) {
    const auto& waves = Rule<EnemyModel>().GetEnemyGenerateConfigList();
    Rule<GameTimer>().SkipToTime(waves[0].time - 21);
    EXPECT_FALSE(IsShown("enemy_prompt"));
    game.Wait(1);
    EXPECT_TRUE(IsShown("enemy_prompt"));
    EXPECT_THAT(TextOf("enemy_prompt/text"), testing::HasSubstr("20"));
    game.Tap("enemy_prompt");
    EXPECT_TRUE(game.app.Need<Scenes>().Find("tool_tips_view")) << "which explains the days to come";
}

TEST_F(HudStatus, MovesWavesAlongTheTimeline) {
    const int wave = Rule<EnemyModel>().GetEnemyGenerateConfigList()[0].time;
    const int window = game.app.Need<Configurator>().GetParameters().TIMELINE_SHOW_LENGTH;
    Object& strip = game.Named("TimeLinePanel/track/nodes");
    game.Wait(1);
    const Ref<Object> icon = strip.Child(0);
    EXPECT_NEAR(RectTransform::Of(*icon).AnchoredPosition().x / RectTransform::Of(strip).Size().x,
                float(wave - Rule<GameTimer>().CurrentTime()) / float(window), 0.01f);
    Rule<GameTimer>().SkipToTime(wave + 1);
    game.Wait(1.2);
    EXPECT_FALSE(icon);
}

TEST_F(HudStatus, ShowsTheLevelsTasks) {
    game.Wait(1);
    EXPECT_TRUE(IsShown("guide_task_item"));
    EXPECT_THAT(TextOf("guide_task_item/text"), testing::HasSubstr("0/1"));
    EXPECT_FALSE(IsShown("guide_task_item/box/mark"));
    EXPECT_TRUE(game.app.Need<Canvases>().Raycast(game.MiddleOf("guide_task_item"))) << "a tap goes to the land behind";

    const auto& events = game.Scene().Need<EventBus>();
    events.Ask<ON_TASK_LINE_CHANGE>({.visible = true, .taskId = 0, .count = 1, .complete = true});
    EXPECT_TRUE(IsShown("guide_task_item/box/mark"));
    events.Ask<ON_TASK_LINE_CHANGE>({.visible = true, .taskId = 0, .count = 5, .complete = true});
    EXPECT_THAT(TextOf("guide_task_item/text"), testing::HasSubstr("1/1")) << "there are more than were asked for";
    events.Ask<ON_TASK_LINE_CHANGE>({.visible = false, .taskId = 7, .complete = true});
    EXPECT_FALSE(IsShown("guide_task_item"));
}

TEST_F(HudStatus, TheArmysButtonShowsItsCostUntilThePlayerHasIt) {
    std::vector<std::string> told;
    auto& events = game.Scene().Need<EventBus>();
    events.Listen<MILITARY_BTN_ACTIVE>(game.app, [&] { told.push_back("active"); });
    events.Listen<MILITARY_BTN_INACTIVE>(game.app, [&] { told.push_back("inactive"); });
    const auto setFood = [&](int count) {
        auto& stock = Rule<ResourceModel>();
        stock.OnMakeResourceModification({{"food", count - stock.GetResourceLeftByKey("food", false)}});
        game.Wait(0.7);
    };
    const auto filled = [&] { return game.Named<Image>("MillitaryBtn/track/fill").FillAmount(); };

    setFood(0);
    game.Tap("MillitaryBtn");
    EXPECT_TRUE(IsShown("military_resource_view"));
    EXPECT_FALSE(IsShown("military_resource_view/content/box/store"));
    const int room = Rule<ResourceModel>().GetResourceCapacity("food") - 10;
    Rule<ResourceModel>().OnModifyResourceCapacity({{"food", -room}});
    game.Wait(1);
    EXPECT_TRUE(IsShown("military_resource_view/content/box/store")) << "no waiting will do";
    Rule<ResourceModel>().OnModifyResourceCapacity({{"food", room}});
    game.Tap("MillitaryBtn");
    game.Wait(0.3);
    EXPECT_FALSE(game.app.Need<Scenes>().Find("military_resource_view"));
    EXPECT_LT(filled(), 1) << "what it takes every day is there already";

    told.clear();
    setFood(100);
    EXPECT_EQ(filled(), 1);
    setFood(1);
    EXPECT_LT(filled(), 1);
    EXPECT_THAT(told, testing::ElementsAre("active", "inactive"));

    auto& lesson = game.Scene().Get<GuideSystem>();
    lesson.isWorking = true;
    game.Wait(0.7);
    EXPECT_FALSE(game.Named<Button>("MillitaryBtn").interactable);
    EXPECT_EQ(filled(), 0);
}

TEST_F(HudStatus, TheTownsButtonFillsWithExperience) {
    auto& levels = Rule<LevelUpModel>();
    levels.AddExp(levels.NeedExp(0) / 2);
    game.Wait(0.7);
    EXPECT_NEAR(game.Named<Image>("ResearchBtn/track/fill").FillAmount(), 0.5f, 0.01f);
    EXPECT_EQ(TextOf("experience/amount"),
              std::to_string(levels.NeedExp(0) / 2) + "/" + std::to_string(levels.NeedExp(0)));
    game.Tap("ResearchBtn");
    EXPECT_TRUE(IsShown("research_resource_view"));
    levels.AddExp(100);
    game.Wait(0.3);
    EXPECT_GT(Rule<DataUtil>().GetFloatByKey("FIRST_EXP_MAX_TIME", -1), -1);
    const Object& cards = *game.Named("ResearchBtn").FindWithin("cards");
    EXPECT_EQ(cards.LocalScale().x, 0);
    game.Tap("ResearchBtn");
    game.Wait(1);
    EXPECT_TRUE(levels.GetLabLevelUpContent());
    EXPECT_EQ(cards.LocalScale().x, 1) << "one of them is left to be taken";
}

struct EndlessHud : HudStatus {
    EndlessHud() : HudStatus(GameMapType::EndlessMap) {}
};

TEST_F(EndlessHud, OffersToSkipTheQuietTime) {
    const int wave = Rule<EnemyModel>().GetEnemyGenerateConfigList()[0].time;
    auto& timer = Rule<GameTimer>();
    game.Wait(1.5);
    EXPECT_FALSE(IsShown("SkipTimeBtn"));
    timer.SkipToTime(wave - 10);
    game.Wait(1.5);
    game.Tap("SkipTimeBtn");
    game.Wait(0.5);
    game.Tap("buttons/confirm");
    game.Wait(0.5);
    EXPECT_GE(timer.CurrentTime(), Fix(wave));
    game.Wait(1.5);
    EXPECT_FALSE(IsShown("SkipTimeBtn"));
}

TEST_F(HudStatus, LeadsHome) {
    auto& camera = game.Scene().Need<CameraHolder>();
    const Vector3 home = camera.GetObject().Position();
    camera.ForcedCameraFocusOn(home + Vector3{10, 0, 10}, false);
    game.Frame();
    game.Tap("HeadquarterBtn");
    game.Wait(0.5);
    EXPECT_LT(Distance(camera.GetObject().Position(), home), 0.1f);
}

}  // namespace hud_status_test
