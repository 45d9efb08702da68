#include <gmock/gmock.h>

#include <set>

#include "engine/text/rich_text.h"
#include "engine/ui/core/pointers.h"
#include "sim/building/resource_model.h"
#include "sim/commands/commands.h"
#include "sim/match/order_balances.h"
#include "sim/units/progress/lab_model.h"
#include "view/building/buildings.h"
#include "view/hud/building/building_info_panel.h"
#include "view/hud/building/building_operation_view.h"
#include "view/hud/building/hud_before_start.h"
#include "view/hud/map/fog_searcher_confirm_view.h"
#include "view/test_town_scene.h"
#include "view/texts/building_gains.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"

namespace building_operations_test {

using enum BuildingStateType;

struct Operations : testing::Test {
    TestTownScene game;
    Match& match = game.match;
    const OrderBalances& balances = match.Need<OrderBalances>();

    Operations() {
        game.Wait(5);  // The headquarters has to unlock the land around it first.
        match.Need<ResourceModel>().DebugAddResources(100);
    }

    void Discover(std::string_view key) {
        match.Need<LabModel>().UnlockLabItem(*match.Need<Configurator>().Get<LabItemConfig>().Find(key));
    }
    Vector2 PixelOf(Vector3 place) {
        const Vector3 pixel = game.Scene().Get<CameraUtil>().WorldToScreenPoint(place);
        return {pixel.x, pixel.y};
    }
    void Select(const BuildingDao& building) {
        game.Scene().Need<CameraHolder>().ForcedCameraFocusOn(building.GetBuildingPos().ToVector3(), false);
        game.Wait(0.3);
        game.TapAt(PixelOf(game.Scene().Need<Buildings>().Find(building.index)->Collider().center));
        game.Wait(0.5);
    }
    std::vector<std::string> Offered() {
        std::vector<std::string> names;
        const auto view = game.app.Need<Scenes>().Find<BuildingOperationView>();
        for (const Ref<Object>& button : view->holder->Children()) {
            if (button->IsActive()) names.push_back(button->name);
        }
        return names;
    }
    std::map<std::string, int> Stock() {
        std::map<std::string, int> stock;
        for (const char* key : {"wood", "stone", "food", "ink", "population"})
            stock[key] = match.Need<ResourceModel>().GetResourceLeftByKey(key);
        return stock;
    }

    // Taps the confirm button twice. This must give only one order, at the price that was shown.
    void ConfirmTwice(const ResourceBalance& shown) {
        std::map<std::string, int> expected = Stock();
        for (const auto& [key, count] : shown.stock) {
            if (expected.contains(key)) expected[key] += count;
        }
        const Vector2 confirm = game.MiddleOf("buttons/confirm");
        game.TapAt(confirm);
        game.TapAt(confirm);
        game.Wait(0.3);
        EXPECT_EQ(Stock(), expected);
    }

    void ExpectNothingLeftBehind() {
        game.Wait(1);
        EXPECT_FALSE(game.Scene().Need<PanelSystem>().CurrentHasPanelShow());
        EXPECT_FALSE(game.Scene().Need<UIViewSystem>().IsInBuildOrModifyState());
        EXPECT_FALSE(match.Need<GameTimer>().IsPause());
        EXPECT_FALSE(game.Scene().Need<CameraHolder>().LockMoving.Locked());
        for (const char* holder : {"BuildingIssueIcon", "EnemyHints", "MainBtnList", "minMapContainer"})
            EXPECT_EQ(CanvasGroup::Of(game.Named(holder)).alpha, 1) << holder;
        for (const BuildingDao* building : std::as_const(game.buildings).GetBuildingList())
            EXPECT_FALSE(game.Scene().Need<Buildings>().Find(building->index)->DoingDiscolor());
    }
};

TEST_F(Operations, UpgradeOneBuilding) {
    Discover("joinery");
    const BuildingDao& house = game.Add("house_0", {6, 0});
    Select(house);
    EXPECT_THAT(Offered(), testing::ElementsAre("info", "upgrade", "remove"));
    const ResourceBalance price = balances.OfUpgrading({house.index});
    game.Tap("holder/upgrade");
    game.Wait(0.5);
    EXPECT_TRUE(game.Scene().Need<Buildings>().Find(house.index)->DoingDiscolor());
    ConfirmTwice(price);
    EXPECT_GE(house.building_state, WAIT_UPGRADING);
    ExpectNothingLeftBehind();
}

// A press on the arrow above a building counts even if the arrow moves or disappears before the finger lifts.
TEST_F(Operations, AnswerAPressOnAnArrowThatMovesOrGoesMeanwhile) {
    Discover("joinery");
    const BuildingDao& house = game.Add("house_0", {6, 0});
    auto& camera = game.Scene().Need<CameraHolder>();
    const auto asksAfter = [&](const std::function<void()>& meanwhile) {
        game.Wait(1);
        game.Touch(0, TouchPhase::Began, game.MiddleOf("building_issue_icon"));
        const Vector2 finger = game.app.Need<Pointers>().LastPress().position;
        meanwhile();
        game.Touch(0, TouchPhase::Ended, finger);
        game.Wait(1);
        const bool asks = bool(game.app.Need<Scenes>().Find("building_modify_view"));
        game.Scene().Need<PanelSystem>().PopPanel();
        return asks;
    };
    camera.ForcedCameraFocusOn(house.GetBuildingPos().ToVector3(), false);
    EXPECT_TRUE(asksAfter([&] { game.Frames(2); }));
    EXPECT_TRUE(asksAfter([&] {
        camera.ForcedCameraFocusOn(house.GetBuildingPos().ToVector3() + Vector3{6, 0, 0}, true);
        game.Frames(6);
    }));
    EXPECT_TRUE(asksAfter([&] {
        match.Need<ResourceModel>().DebugAddResources(-99);
        game.Wait(0.7);
    }));

    match.Need<ResourceModel>().DebugAddResources(99);
    camera.ForcedCameraFocusOn(house.GetBuildingPos().ToVector3(), false);
    game.Wait(1);
    game.Touch(0, TouchPhase::Began, {800, 300});
    for (const float x : {760, 720}) game.Touch(0, TouchPhase::Moved, {x, 300});
    game.Touch(0, TouchPhase::Ended, {680, 300});  // The camera glides on.
    const Vector3 before = camera.GetObject().Position();
    game.Frame();
    ASSERT_NE(camera.GetObject().Position(), before);
    const Vector2 arrow = game.MiddleOf("building_issue_icon");
    game.Touch(0, TouchPhase::Began, arrow);
    const Vector3 held = camera.GetObject().Position();
    game.Frames(5);
    EXPECT_EQ(camera.GetObject().Position(), held);
    game.Touch(0, TouchPhase::Ended, arrow);
}

TEST_F(Operations, CloseAtTheBackKeyAsAtATapBeside) {
    const auto press = [this] {
        game.Frame([](Input& input) { input.strokes = {{KeyStroke::Escape}}; });
        game.Wait(1);
    };
    Select(game.Add("house_0", {6, 0}));
    EXPECT_TRUE(game.app.Need<Scenes>().Find("building_operation_view"));
    press();
    EXPECT_FALSE(game.app.Need<Scenes>().Find("building_operation_view"));
    game.Tap("ResourcePanel/stock/population");
    EXPECT_TRUE(game.app.Need<Scenes>().Find("resource_intro"));
    press();
    EXPECT_FALSE(game.app.Need<Scenes>().Find("resource_intro"));
    EXPECT_FALSE(game.app.Need<Scenes>().Find("internal_settings_panel")) << "only with nothing open";

    game.Scene().Need<PanelSystem>().InstantiatePanelByKey("building_select_panel");
    game.Wait(0.5);
    game.Tap("ResourcePanel/stock/population");
    EXPECT_TRUE(game.app.Need<Scenes>().Find("resource_intro"));
    press();
    EXPECT_FALSE(game.app.Need<Scenes>().Find("resource_intro")) << "opened last, it closes first";
    EXPECT_TRUE(game.app.Need<Scenes>().Find("building_select_panel"));
    press();
    EXPECT_FALSE(game.app.Need<Scenes>().Find("building_select_panel"));

    BuildingDao& fallen = game.Add("house_0", {6, 4});
    Select(fallen);
    game.life.Remove(fallen);
    game.Wait(1);
    press();
    EXPECT_TRUE(game.app.Need<Scenes>().Find("internal_settings_panel"));
}

TEST_F(Operations, AnswerATapOnABuildingThatTheyLeaveOut) {
    const BuildingDao &house = game.Add("house_0", {6, 0}), &other = game.Add("house_0", {6, 4});
    Select(house);
    game.Tap("holder/remove");
    game.Wait(0.5);
    const auto tap = [&](const BuildingDao& building) {
        game.TapAt(PixelOf(game.Scene().Need<Buildings>().Find(building.index)->Collider().center));
        game.Wait(0.3);
        return bool(game.app.Need<Scenes>().Find("hint_text"));
    };
    EXPECT_FALSE(tap(house));
    EXPECT_TRUE(tap(other));
}

TEST_F(Operations, CostWhatTheDiscoveryHasPromised) {
    const BuildingDao& house = game.Add("house_0", {6, 0});
    const BuildingFigures promised = DescribeFigures(game.Scene(), *game.buildings.GetBuildingNextConfig(house));
    const ResourceBalance price = balances.OfUpgrading({house.index});
    ASSERT_FALSE(price.stock.empty());
    for (const auto& [key, count] : price.stock) {
        if (count >= 0) continue;
        EXPECT_THAT(promised.takes, testing::HasSubstr(Miscs::ToSpriteName(key) + std::to_string(-count)));
    }
}

TEST_F(Operations, PromiseNoMoreThanTheBestPlaceBrings) {
    const auto& camp = *match.Need<Configurator>().Get<BuildingConfig>().Find("logging_camp_0");
    EXPECT_EQ(AmountAtAnyPlace(camp, 5, 1), "1~23");  // A tenth of 5 for each of 45 trees.
    EXPECT_EQ(AmountAtAnyPlace(camp, 5, Fix(1.15)), "1~26");
}

TEST_F(Operations, TellAllThatAnUpgradeBrings) {
    const auto shown = [&](std::string_view key, TileIndex place) {
        BuildingOperations::AskUpgrade(game.Scene(), game.Add(key, place).index);
        game.Wait(0.5);
        std::string lines;
        for (const Ref<Label>& label : game.Named("building_modify_view").GetAllWithin<Label>()) {
            if (label->GetObject().IsActive()) lines += label->Text() + '\n';
        }
        game.Scene().Need<PanelSystem>().PopPanel();
        game.Wait(0.5);
        return lines;
    };
    const auto& texts = game.app.Need<Localization>();
    EXPECT_THAT(shown("library_0", {6, 0}), testing::HasSubstr(texts.GetResourceNameByKey("exp")));
    EXPECT_THAT(shown("storehouse_0", {-8, 0}), testing::HasSubstr(Miscs::ToSpriteName("wood") + "+"));
}

TEST_F(Operations, PromiseNothingLessThanNothing) {
    for (const BuildingConfig& building : match.Need<Configurator>().Get<BuildingConfig>()) {
        const BuildingFigures figures = DescribeFigures(game.Scene(), building);
        EXPECT_THAT(figures.brings + figures.room, testing::Not(testing::HasSubstr("-"))) << building.key;
    }
}

TEST_F(Operations, UpgradeAndRemoveAllWallsThatTouch) {
    Discover("masonry");
    std::vector<TileIndex> walls;
    for (const TileIndex place : {TileIndex{6, 0}, {7, 0}, {8, 0}}) walls.push_back(game.Add("wall_0", place).index);
    const BuildingDao& first = *game.buildings.GetBuildingDaoByIndex(walls.front());
    Select(first);
    EXPECT_THAT(Offered(), testing::ElementsAre("info", "upgrade", "upgrade_all", "remove", "remove_all"));
    game.Tap("holder/upgrade_all");
    game.Wait(0.5);
    ConfirmTwice(balances.OfUpgrading(walls));
    ExpectNothingLeftBehind();
    while (first.config->key != "wall_1" || !first.working) game.Frame();

    Select(first);
    game.Tap("holder/remove_all");
    game.Wait(0.5);
    ConfirmTwice(balances.OfRemoving(walls));
    for (const TileIndex wall : walls) EXPECT_EQ(game.buildings.GetBuildingDaoByIndex(wall), nullptr);
    ExpectNothingLeftBehind();
}

TEST_F(Operations, ASiteCanBePutFirstOrGivenUpForAllThatItCost) {
    game.buildings.Change().MaxWorkerCount = 0;
    const TileIndex hall = game.buildings.GetHeadquarter(Everybody)->index;
    auto& commands = match.Need<Commands>();
    const int house = match.Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find("house_0")->id;
    const std::map<std::string, int> before = Stock();
    commands.Send(AddBuilding{.configId = house, .index = hall + TileIndex{6, 0}});
    commands.Send(AddBuilding{.configId = house, .index = hall + TileIndex{6, 4}});
    game.Wait(0.5);
    const auto& queue = game.buildings.Data().worker_operation_list;
    ASSERT_EQ(queue.size(), 2u);
    const TileIndex second = queue.back();
    Select(*game.buildings.GetBuildingDaoByIndex(second));
    EXPECT_THAT(Offered(), testing::ElementsAre("info", "cut_in_line", "cancel_build"));
    game.Tap("holder/cut_in_line");
    game.Wait(0.5);
    EXPECT_EQ(queue.front(), second);

    for (const TileIndex site : std::vector(queue)) {
        Select(*game.buildings.GetBuildingDaoByIndex(site));
        game.Tap("holder/cancel_build");
        game.Wait(0.5);
        game.Tap("buttons/confirm");
        game.Wait(0.5);
    }
    EXPECT_EQ(Stock(), before);
    ExpectNothingLeftBehind();
}

TEST_F(Operations, ABuildingThatFallsTakesItsPanelWithIt) {
    const TileIndex house = game.Add("house_0", {6, 0}).index;
    const auto& building = *game.buildings.GetBuildingDaoByIndex(house);
    Select(building);
    game.Tap("holder/remove");
    game.Wait(0.5);
    game.life.Remove(*game.buildings.GetBuildingDaoByIndex(house));
    ExpectNothingLeftBehind();

    Select(game.Add("house_0", {6, 0}));
    game.Tap("holder/info");
    game.Wait(0.5);
    EXPECT_TRUE(game.Scene().Need<PanelSystem>().CurrentHasPanelShow());
    game.life.Remove(*game.buildings.GetBuildingDaoByIndex(house));
    ExpectNothingLeftBehind();
}

TEST_F(Operations, ExploreTheFogForInk) {
    const auto& land = match.Need<MapGrid>();
    const TileIndex hall = game.buildings.GetHeadquarter(Everybody)->index;
    TileIndex hidden = hall;
    while (land.IsTileUnlocked(hidden) || !match.Need<Exploration>().GetOffer(hidden)) ++hidden.x;
    auto& camera = game.Scene().Need<CameraHolder>();
    camera.ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(hidden), false);
    game.Wait(0.3);
    game.TapAt(PixelOf(MapAlgorithms::GetTilePositionByTileIndex(hidden)));
    ASSERT_TRUE(game.Scene().Need<UIViewSystem>().IsViewVisible<FogSearcherConfirmView>()) << "in the same frame";
    game.Wait(0.5);
    ConfirmTwice({.stock = {game.app.Need<Scenes>().Find<FogSearcherConfirmView>()->Price()}, .perDay = {}});
    EXPECT_TRUE(land.IsTileWillUnlock(hidden) || land.IsTileUnlocked(hidden));
    ExpectNothingLeftBehind();
}

TEST_F(Operations, ExploreTheLastRowOfTheLand) {
    const auto& land = match.Need<MapGrid>();
    const TileIndex last = {land.extendWidth + 1, land.Width() / 2};
    match.Need<MapModel>().RemoveNrResourceByIndex(last);
    ForEachTile(land.Width(), [&](TileIndex tile) {
        if (tile.x > last.x) match.Need<MapController>().UnlockTileByIndex(tile);
    });
    ASSERT_TRUE(match.Need<Exploration>().GetOffer(last));
    FogSearch::OnClick(game.Scene(), last);
    EXPECT_TRUE(game.Scene().Need<UIViewSystem>().IsViewVisible<FogSearcherConfirmView>());
}

TEST(UpgradeMarks, FollowWhatOtherPlayersLearn) {
    TestTownScene game({.players = {{.PlayerId = 1}, {.PlayerId = 2}}, .localPlayerId = 1, .seed = 1});
    auto& lab = game.match.Need<LabModel>();
    lab.UnlockLabItem(*game.app.Need<Configurator>().Get<LabItemConfig>().Find("headquarter_council"));
    lab.PermitHeadquarterLevel(1, 1);
    game.match.Need<ResourceModel>().DebugAddResources(500);
    const auto isMarked = [&] {
        game.Wait(1);
        return bool(game.app.Need<Scenes>().Find("building_issue_icon"));
    };
    EXPECT_FALSE(isMarked());
    lab.PermitHeadquarterLevel(2, 1);
    EXPECT_TRUE(isMarked());
}

TEST(UpgradeMarks, AnswerATapThoughTheStockWasJustSpent) {
    TestTownScene game;
    game.Add("farmland_0", {-6, 4});
    auto& lab = game.match.Need<LabModel>();
    for (const LabItemConfig& item : game.app.Need<Configurator>().Get<LabItemConfig>().Rows()) lab.UnlockLabItem(item);
    auto& stock = game.match.Need<ResourceModel>();
    stock.DebugAddResources(500);
    game.Wait(1);
    for (const float moment : {0.0f, 0.25f}) {  // The marks are updated twice a second.
        game.Wait(moment);
        game.Tap("building_issue_icon");
        stock.OnMakeResourceModification({{"wood", -stock.GetResourceLeftByKey("wood")}});
        game.Wait(0.6);
        ASSERT_TRUE(game.app.Need<Scenes>().Find("building_modify_view")) << moment;
        game.Tap("buttons/cancel");
        stock.DebugAddResources(500);
        game.Wait(1);
    }
}

// Rebuilding the hall starts the match clock and shows the HUD.
TEST(FirstOperation, RebuildTheHall) {
    TestMatchScene game;
    game.app.Need<Scenes>().Root().Add<HudBeforeStart>();
    game.Wait(0.5);
    const auto isHudShown = [&] { return CanvasGroup::Of(game.Named("MainBtnList")).alpha == 1; };
    EXPECT_FALSE(isHudShown());
    const BuildingDao& hall = *game.GetMatch().Need<BuildingModel>().GetHeadquarter(LocalPlayer);
    ASSERT_TRUE(hall.damaged && game.GetMatch().Need<GameTimer>().TimeFreeze());
    game.TapAt({640, 360});
    game.Wait(0.5);
    game.Tap("holder/repair");
    game.Wait(0.5);
    game.Tap("buttons/confirm");
    game.Wait(10);
    EXPECT_FALSE(hall.damaged);
    EXPECT_TRUE(isHudShown());
}

TEST(TowerInfo, CallsOnlyAWideHitAnAreaHit) {
    TestTownScene town;
    auto& panels = town.Scene().Need<PanelSystem>();
    for (const auto& [tower, isWide] : {std::pair("catapult", false), {"powder_keg", true}}) {
        panels.Show<BuildingInfoPanel>("building_info_panel")
            ->InitByBuildingDao(town.Add(tower, {isWide ? 9 : -9, 0}).index);
        std::set<std::string> told;
        for (const auto& line : town.Named("building_info_panel").GetAllWithin<PresetCardDetailItem>())
            told.insert(line->textTitle->Key());
        EXPECT_TRUE(told.contains("attr_name_atk_distance"));
        EXPECT_EQ(told.contains("attr_name_dmg_area"), isWide) << tower;
        EXPECT_EQ(told.contains("attr_name_atk_radius"), isWide) << tower;
        panels.PopPanel();
        town.Seconds(0.5);
    }
}

}  // namespace building_operations_test
