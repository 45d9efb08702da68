#include <gmock/gmock.h>

#include <set>

#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/text/label.h"
#include "sim/building/placement_rules.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/map/flow_fields.h"
#include "sim/map/map_model.h"
#include "sim/match/match_view.h"
#include "sim/math/collision_detect_helper.h"
#include "sim/math/math_util.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/enemies/wave_alerts.h"
#include "sim/units/progress/lab_model.h"
#include "view/guide/guide_system.h"
#include "view/hud/building/building_head_holder.h"
#include "view/hud/building/building_resource_item.h"
#include "view/hud/placing/building_confirm_view.h"
#include "view/hud/placing/building_intro.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/placing/enemy_ways.h"
#include "view/hud/placing/first_place.h"
#include "view/settings/settings_util.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/screens/ui_view_system.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"
#include "view/ui/widgets/hints/hint_text.h"

namespace placing_test {

// A town on a meadow, whose player builds by touch alone.
struct PlacingTest : testing::Test, TestTownScene {
    PlacingTest() {
        MapGrid& land = match.Need<MapGrid>();
        std::ranges::fill(land.terrain.Values(), TileType::LAND);
        std::ranges::fill(land.state.Values(), TileState::Unlocked);
        std::ranges::fill(land.productivity.Values(), 3);
        match.Need<ResourceModel>().DebugAddResources(100);
        Wait(0.3);
    }

    TileIndex Hall() { return buildings.GetHeadquarter(Everybody)->index; }
    const BuildingConfig& Config(std::string_view key) {
        return *match.Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
    }
    void OpenList(const std::string& category) {
        Scene().Need<PanelSystem>().InstantiatePanelByKey("building_select_panel");
        Wait(0.5);
        Tap("tabs/" + category);
        Wait(0.3);
    }
    void Choose(const std::string& category, const std::string& building) {
        OpenList(category);
        Tap(building);
        Tap("chosen/start");
        Wait(0.3);
    }
    Vector2 PixelOf(TileIndex tile) {
        const Vector3 point =
            Scene().Get<CameraUtil>().WorldToScreenPoint(MapAlgorithms::GetTilePositionByTileIndex(tile));
        return {point.x, point.y};
    }
    // Until the view has followed.
    void TapTile(TileIndex tile) {
        TapAt(PixelOf(tile));
        Wait(0.5);
    }
    TileIndex PlannedTile() { return Scene().Need<BuildingPlacement>().PlaceHolder()->Index(); }
    std::string Hint() {
        const Ref<Object> hint = app.Need<Scenes>().Find("hint_text");
        return hint ? hint->GetWithin<Label>()->ParsedText() : "";
    }

    // All that is told over buildings on the screen. Returns how many lines that are.
    int CheckLines() {
        int lines = 0;
        const Rect view = BuildingConfirmView::FreeView(Scene());
        for (const auto& head : FlyingIconHolder::In(Scene())->GetObject().GetAllWithin<BuildingHeadHolder>()) {
            const UISceneFollower& follower = *head->GetObject().Get<UISceneFollower>();
            const Vector3 place =
                follower.followConstantPos ? follower.constantPos : follower.following_obj->Position();
            const Vector3 seen = Scene().Get<CameraUtil>().WorldToScreenPoint(place);
            for (const Ref<RectTransform>& line : RectTransform::Of(head->GetObject()).Children()) {
                const Rect text = line->GetObject().IsActive() ? line->WorldRect() : Rect();
                if (text.IsEmpty()) continue;
                if (const Rect all = Rect::Between({}, Scene().Get<CameraUtil>().ScreenSize());
                    !all.Contains({seen.x, seen.y})) {
                    EXPECT_TRUE(Intersection(text, all).IsEmpty()) << "a part of it";
                    continue;
                }
                ++lines;
                EXPECT_TRUE(text.x > view.x - 1 && text.Max().x < view.Max().x + 1) << text.x << " " << text.Max().x;
                EXPECT_TRUE(text.y > view.y - 1 && text.Max().y < view.Max().y + 1) << text.y << " " << text.Max().y;
                for (const char* button : {"building_confirm_view/cancel", "building_confirm_view/confirm"})
                    EXPECT_TRUE(Intersection(text, RectOf(button)).IsEmpty()) << button;
            }
        }
        return lines;
    }

    // No lock, no pause and no hidden HUD is left behind.
    void ExpectNothingLeft() {
        Wait(0.5);
        EXPECT_FALSE(Scene().Need<BuildingPlacement>().PlaceHolder());
        EXPECT_FALSE(match.Need<GameTimer>().IsPause());
        EXPECT_FALSE(Scene().Need<UIViewSystem>().IsInBuildOrModifyState());
        EXPECT_FALSE(Scene().Need<PanelSystem>().CurrentHasPanelShow());
        auto& camera = Scene().Need<CameraHolder>();
        EXPECT_FALSE(camera.LockMoving.Locked() || camera.LockRotation.Locked() || camera.LockCameraDistance.Locked());
        for (const char* group : {"MainBtnList", "SoldierGroup/bar", "SystemPanel", "minMapContainer"}) {
            const ElementState state = Named<RectTransform>(group).State();
            EXPECT_TRUE(state.interactable && state.opacity == 1) << group;
        }
    }
};

TEST_F(PlacingTest, AFarmGoesWhereThePlayerPutsIt) {
    const TileIndex place = Hall() + TileIndex{7, 0};
    Choose("food", "farmland_0");
    EXPECT_TRUE(match.Need<GameTimer>().IsPause());
    TapTile(place);
    EXPECT_EQ(PlannedTile(), place);
    EXPECT_TRUE(Scene().Get<GuideSystem>().GetGuideUIMark(GuideMarkType::BuildingHeadContent))
        << "a lesson explains what the place would bring";
    Tap("btn_Confirm");
    Wait(0.5);
    ASSERT_TRUE(buildings.GetBuildingDaoByIndex(place));
    EXPECT_NE(PlannedTile(), place) << "the next one is offered";
    EXPECT_EQ(Named<Label>("btn_square_cancle/label").ParsedText(), "Done") << "leaving cancels nothing that has begun";
    Tap("btn_square_cancle");
    ExpectNothingLeft();
}

TEST_F(PlacingTest, OnlyTheFreeOneNamesNoPrice) {
    match.Need<ResourceModel>().AddFreeBuilding("house_0", 1);
    Choose("pop", "house_0");
    const Object& panel = Named("building_intro_panel");
    const Ref<Object> cost = panel.FindWithin("cost"), free = panel.FindWithin("free");
    EXPECT_TRUE(free->IsActive() && !cost->IsActive());
    Tap("btn_Confirm");
    Wait(1);
    EXPECT_TRUE(cost->IsActive() && !free->IsActive()) << "the clock that it follows stands nearly still";
}

// The list has shown other buildings before, the panel beside the place only this one.
TEST_F(PlacingTest, PricesStandInOneOrder) {
    const auto pricesIn = [this](std::string_view panel) {
        std::vector<std::string> prices;
        for (const Ref<Object>& price : Named(fmt::format("{}/building", panel)).FindWithin("cost/items")->Children())
            if (price->IsActive()) prices.push_back(price->Get<BuildingResourceItem>()->title->ParsedText());
        return prices;
    };
    auto& lab = match.Need<LabModel>();
    for (int id = 0; const LabItemConfig* item = lab.GetLabItemConfigByIndex(id); ++id) lab.UnlockLabItem(*item);
    OpenList("food");
    Tap("tabs/battle");
    Wait(0.3);
    const std::vector<std::string> listed = pricesIn("chosen");
    EXPECT_GT(listed.size(), 3u);
    Tap("chosen/start");
    Wait(0.3);
    EXPECT_EQ(pricesIn("building_intro_panel/sheet"), listed);
}

TEST_F(PlacingTest, HousesGoOnInARow) {
    const TileIndex first = Hall() + TileIndex{6, -3};
    Choose("pop", "house_0");
    TapTile(first);
    std::vector<TileIndex> row;
    for (int house = 0; house < 3; ++house) {
        row.push_back(PlannedTile());
        Tap("btn_Confirm");
        Tap("btn_Confirm");  // Twice by accident.
        Wait(0.5);
    }
    Frame([](Input& input) { input.strokes = {{KeyStroke::Escape}}; });  // As its "Done" would.
    for (const TileIndex house : row) EXPECT_TRUE(buildings.GetBuildingDaoByIndex(house)) << house.x << " " << house.y;
    EXPECT_EQ(buildings.GetBuildingList().size(), row.size() + 1) << "and the hall";
    ExpectNothingLeft();
}

TEST_F(PlacingTest, ATapOnItsButtonsAfterTheLastOneOpensNothing) {
    Choose("pop", "house_0");
    TapTile(Hall() + TileIndex{6, -3});
    const Vector2 done = MiddleOf("btn_square_cancle"), build = MiddleOf("btn_Confirm");
    ResourceModel& stock = match.Need<ResourceModel>();
    int price = 0;
    for (const ResourceKeyPair& cost : match.Need<BuildingWorth>().GetBuildingCost(Config("house_0")))
        if (cost.key == "wood") price = -cost.count;
    stock.OnMakeResourceModification({{"wood", price - stock.GetResourceLeftByKey("wood")}});
    Tap("btn_Confirm");
    Wait(0.3);
    Frame({}, 1);  // On a slow device the player has hardly seen it by now.
    ASSERT_FALSE(Scene().Need<BuildingPlacement>().PlaceHolder()) << "it ends by itself";
    TapAt(build);
    TapAt(done);
    ExpectNothingLeft();
    Tap("BuildBtn");
    EXPECT_TRUE(Scene().Need<PanelSystem>().CurrentHasPanelShow()) << "it was below another button";
}

TEST_F(PlacingTest, WhereNothingCanStandTheButtonSaysWhy) {
    const size_t before = buildings.GetBuildingList().size();
    Choose("pop", "house_0");
    Wait(0.6);
    EXPECT_TRUE(Named<Button>("btn_Confirm").interactable) << "from over the hall it moves to free ground";
    Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(Hall()), false);
    Wait(0.6);
    EXPECT_FALSE(Named<Button>("btn_Confirm").interactable);
    EXPECT_TRUE(app.Need<Scenes>().Find("reasons/building_failed_label_error")) << "it is said over the place, too";
    Tap("btn_Confirm");
    EXPECT_EQ(Hint(), app.Need<Localization>().GetBuildingFailedError(BuildingFailedError::TILE_HAS_BUILDING));

    const ResourceModel& stock = match.Need<ResourceModel>();
    match.Need<ResourceModel>().OnMakeResourceModification({{"wood", -stock.GetResourceLeftByKey("wood")}});
    TapTile(Hall() + TileIndex{6, -3});
    Wait(0.3);
    EXPECT_FALSE(Named<Button>("btn_Confirm").interactable);
    Tap("btn_square_cancle");
    EXPECT_EQ(buildings.GetBuildingList().size(), before);
    ExpectNothingLeft();
}

TEST_F(PlacingTest, APlaceThatIsOffByATileGivesWay) {
    const TileIndex besideTheLane = Hall() + TileIndex{4, 0};
    for (const char* mode : {"move_with_camera", "drag_move"}) {
        app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, mode);
        Choose("pop", "house_0");
        TapTile(besideTheLane - TileIndex{1, 0});
        EXPECT_EQ(PlannedTile(), besideTheLane) << mode;
        EXPECT_TRUE(Named<Button>("btn_Confirm").interactable);
        TapTile(Hall());
        EXPECT_FALSE(Named<Button>("btn_Confirm").interactable) << "too far off to guess what he means";
        Tap("btn_square_cancle");
        Wait(0.3);
    }
}

TEST_F(PlacingTest, ABuildingBeginsWhereItBringsMost) {
    MapGrid& land = match.Need<MapGrid>();
    const TileIndex fertile = Hall() + TileIndex{7, 2};
    std::ranges::fill(land.productivity.Values(), 1);
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(fertile, 5)) land.productivity[tile] = 3;
    for (const char* mode : {"move_with_camera", "drag_move"}) {
        app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, mode);
        Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(Hall()), false);
        Choose("food", "farmland_0");
        Wait(0.6);
        EXPECT_EQ(PlannedTile(), fertile) << mode;
        Tap("btn_square_cancle");
        Wait(0.3);
    }
}

TEST_F(PlacingTest, ABuildingBeginsWhereNoTileBesideBringsMore) {
    MapGrid& land = match.Need<MapGrid>();
    const TileIndex fertile = Hall() + TileIndex{11, 2};  // Only its rim is within reach.
    std::ranges::fill(land.productivity.Values(), 1);
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(fertile, 5)) land.productivity[tile] = 3;
    EXPECT_EQ(FindFirstPlace(Scene().Need<MatchView>(), Config("farmland_0"), Hall()), fertile);
}

TEST_F(PlacingTest, WhereTheLastOneLeavesLittleTheNextGoesBackTowardsTheHall) {
    MapGrid& land = match.Need<MapGrid>();
    const TileIndex fertile = Hall() + TileIndex{10, 0};
    std::ranges::fill(land.productivity.Values(), 2);
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(fertile, 5)) land.productivity[tile] = 4;
    const TileIndex farOff = Hall() - TileIndex{16, 0};
    EXPECT_EQ(FindFirstPlace(Scene().Need<MatchView>(), Config("farmland_0"), farOff), fertile);

    Choose("food", "farmland_0");
    EXPECT_EQ(PlannedTile(), fertile);
    Tap("btn_Confirm");
    Wait(0.3);
    EXPECT_FALSE(Scene().Need<BuildingPlacement>().PlaceHolder()) << "beside it a field brings a third";
    EXPECT_EQ(Hint(), app.Need<Localization>().GetLocalizedStr("building_no_place_nearby"));
}

TEST_F(PlacingTest, ABuildingBeginsWhereNobodyHindersIt) {
    const auto isHindered = [&](const BuildingConfig& house, TileIndex tile) {
        return std::ranges::any_of(match.Need<ResourceController>().CalculateInfluencesOnIfBuilt(house, tile),
                                   [](const ProductionInfluence& influence) { return influence.ratio < Fix::One; });
    };
    const TileIndex middle = Hall() + TileIndex{9, 0};
    Add("logging_camp_0", {9, 0});
    ASSERT_TRUE(isHindered(Config("house_0"), middle + TileIndex{3, 0}));
    Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(middle), false);
    Choose("pop", "house_0");
    Wait(0.6);
    EXPECT_FALSE(isHindered(Config("house_0"), PlannedTile()));
    EXPECT_TRUE(Named<Button>("btn_Confirm").interactable);
}

TEST_F(PlacingTest, WhoLooksIntoTheFogBuildsAtHome) {
    const TileIndex fog = Hall() + TileIndex{25, 0};
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(fog, 21))
        match.Need<MapGrid>().state[tile] = TileState::Hidden;
    Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(fog), false);
    Choose("pop", "house_0");
    Wait(0.6);
    EXPECT_TRUE(Named<Button>("btn_Confirm").interactable);
}

TEST_F(PlacingTest, AHouseStaysInsideTheWallsThoughItsNeighboursWouldBeOutside) {
    const int wall = 9;
    for (int y = -12; y <= 12; ++y) Add("wall_0", {wall, y});
    Add("farmland_0", {13, 0});
    const TileIndex middle = Hall() + TileIndex{7, 0};
    Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(middle), false);
    Choose("pop", "house_0");
    Wait(0.6);
    EXPECT_TRUE(Named<Button>("btn_Confirm").interactable);
    EXPECT_LT(PlannedTile().x, Hall().x + wall);
}

TEST_F(PlacingTest, ABuildingBeginsOutOfTheEnemiesWay) {
    const auto& town = Scene().Need<MatchView>();
    const auto wayTo = [&](TileIndex place, const std::vector<TileIndex>& way) {
        int nearest = 1000;
        for (const TileIndex tile : way)
            nearest = std::min(nearest, std::max(std::abs(tile.x - place.x), std::abs(tile.y - place.y)));
        return nearest;
    };
    const TileIndex start = Hall() + TileIndex{30, 0};
    const std::vector<TileIndex> way = match.Need<FlowFields>().GetFlowFieldPathIndex(start);
    const TileIndex middle = way.at(14);
    const std::optional<TileIndex> calm = FindFirstPlace(town, Config("house_0"), middle);
    ASSERT_TRUE(calm);
    ASSERT_LE(wayTo(*calm, way), 4) << "else nothing is tested";

    auto& spawner = match.Need<EnemySpawnerSystem>();
    spawner.SpawnEnemyById({.Position = Standing(start), .Idle = true});
    EXPECT_EQ(FindFirstPlace(town, Config("house_0"), middle), calm) << "it sleeps";
    spawner.SpawnEnemyById({.Position = Standing(start)});
    for (const char* building : {"house_0", "farmland_0"}) {
        const std::optional<TileIndex> place = FindFirstPlace(town, Config(building), middle);
        ASSERT_TRUE(place);
        EXPECT_GT(wayTo(*place, way), 5) << building;
    }

    for (int y = -14; y <= 14; ++y) Add("wall_0", {24, y});
    const std::optional<TileIndex> covered = FindFirstPlace(town, Config("house_0"), middle);
    ASSERT_TRUE(covered);
    EXPECT_LE(wayTo(*covered, way), 4) << "a wall holds them up";

    for (int x = -20; x <= 20; x += 4) {
        for (int y = -20; y <= 20; y += 4) spawner.SpawnEnemyById({.Position = Standing(middle + TileIndex{x, y})});
    }
    EXPECT_TRUE(FindFirstPlace(town, Config("house_0"), middle)) << "they are everywhere";
    Add("farmland_0", middle - Hall() + TileIndex{0, 16});
    const std::optional<TileIndex> nearby = FindFirstPlace(town, Config("storehouse_0"), middle);
    ASSERT_TRUE(nearby);
    EXPECT_LE(wayTo(*nearby, {middle}), 8) << "not far away, beside the field, for experience alone";
}

TEST_F(PlacingTest, ABuildingBeginsOutOfTheWayOfAWaveThatIsAboutToSetOut) {
    const auto& town = Scene().Need<MatchView>();
    const MapModel& map = match.Need<MapModel>();
    const EnemyGenerateConfig& wave = *match.Need<EnemyModel>().GetNextEnemyGenerateConfig();
    const int group = map.GetEnemyBornIndexByDayCount(wave.day_list.at(0));
    TileIndex tile = map.GetFirstEnemyBornIndex(wave.day_list.at(0)).value();
    const auto isFar = [&] { return std::max(std::abs(tile.x - Hall().x), std::abs(tile.y - Hall().y)) > 16; };
    while (isFar())
        tile = tile + CollisionDetectHelper::GetDirByDirIndex(match.Need<FlowFields>().GetTargetDirection(tile, group));
    EXPECT_FALSE(EnemyWays(town).AreNear(tile));
    match.Need<GameTimer>().SkipToTime(wave.time - 30);
    EXPECT_TRUE(EnemyWays(town).AreNear(tile));
    const std::optional<TileIndex> place = FindFirstPlace(town, Config("house_0"), tile);
    ASSERT_TRUE(place);
    EXPECT_FALSE(EnemyWays(town).AreNear(*place));
}

TEST_F(PlacingTest, AHomeBeginsAtTheHallWhenThePlayerLooksAtWhereAWaveWillComeFrom) {
    const auto& town = Scene().Need<MatchView>();
    const EnemyGenerateConfig& wave = *match.Need<EnemyModel>().GetNextEnemyGenerateConfig();
    const TileIndex exit = match.Need<MapModel>().GetFirstEnemyBornIndex(wave.day_list.at(0)).value();
    match.Need<GameTimer>().SkipToTime(wave.time - 100);
    EXPECT_TRUE(EnemyWays(town).AreNear(exit)) << "a sign hangs there";
    const auto isAtHall = [&](const char* building) {
        const std::optional<TileIndex> place = FindFirstPlace(town, Config(building), exit);
        return place && MathUtil::XYInDistance(*place, Hall(), 8);
    };
    EXPECT_TRUE(isAtHall("house_0"));
    EXPECT_FALSE(isAtHall("farmland_0"));
}

TEST_F(PlacingTest, APressOnTheListThatHasJustClosedMovesNothing) {
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "drag_move");
    OpenList("pop");
    const Vector2 start = MiddleOf("chosen/start");
    Tap("house_0");  // It was chosen already.
    Wait(1);
    const TileIndex place = PlannedTile();
    TapAt(start);
    Wait(0.3);
    EXPECT_EQ(PlannedTile(), place);
}

TEST_F(PlacingTest, WhatItTellsStaysWholeAndOffTheButtons) {
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "drag_move");
    for (const TileIndex farm : {TileIndex{8, 4}, {8, -4}, {14, 0}}) Add("farmland_0", farm);
    const TileIndex middle = Hall() + TileIndex{10, 0};
    const auto lookAt = [this](TileIndex tile) {
        Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(tile), false);
        Wait(0.3);
    };
    int lines = 0;
    for (const auto& [width, height] : {std::pair(1280, 720), {1024, 768}}) {
        screen.Resize(width, height);
        lookAt(middle);
        Scene().Need<BuildingPlacement>().InitBuildingPlaceHolder(Config("storehouse_0"), middle);
        for (int x = -8; x <= 8; x += 4) {
            for (int y = -8; y <= 8; y += 4) {
                lookAt(middle + TileIndex{x, y});
                lines += CheckLines();
            }
        }
        Tap("btn_square_cancle");
        Wait(0.3);
    }
    EXPECT_GT(lines, 50);
}

TEST_F(PlacingTest, WhereOnlyTheFogHasGroundForItTheViewShowsWhere) {
    MapGrid& land = match.Need<MapGrid>();
    const TileIndex hidden = Hall() + TileIndex{14, 9};
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(hidden, 13))
        land.state[tile] = TileState::Hidden;
    land.terrain[hidden] = TileType::AURA;
    Scene().Need<BuildingPlacement>().InitBuildingPlaceHolder(Config("ember_well_0"));
    Wait(1);
    EXPECT_THAT(Hint(), testing::HasSubstr("in the fog"));
    EXPECT_LT(Distance(PixelOf(hidden), Scene().Get<CameraUtil>().ScreenSize() / 2), 100);
}

TEST_F(PlacingTest, ADraggedBuildingFollowsTheFingerAndTheMapDoesNot) {
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "drag_move");
    const TileIndex place = Hall() + TileIndex{6, -3};
    Choose("pop", "house_0");
    const Vector3 view = Scene().Need<CameraHolder>().GetObject().Position();
    const TileIndex start = PlannedTile();
    const Vector2 from = PixelOf(start), way = PixelOf(start + TileIndex{3, -2}) - from;
    Drag(from, way);
    EXPECT_EQ(PlannedTile(), start + (TileIndex{3, -2}));
    Drag(from + way, way * -1, 0);
    EXPECT_EQ(PlannedTile(), start) << "also when it lifts in the frame in which it moves";
    EXPECT_EQ(Scene().Need<CameraHolder>().GetObject().Position(), view);

    TapAt(PixelOf(place));
    EXPECT_EQ(PlannedTile(), place);
    Tap("btn_Confirm");
    Wait(0.5);
    EXPECT_TRUE(buildings.GetBuildingDaoByIndex(place));
    Tap("btn_square_cancle");
    ExpectNothingLeft();
}

TEST_F(PlacingTest, ACardIsDraggedToWhereItsBuildingShallStand) {
    TileIndex place = Hall() + TileIndex{7, 0};
    for (const char* mode : {"move_with_camera", "drag_move"}) {
        app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, mode);
        Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(Hall()), false);
        OpenList("food");
        const Vector2 from = MiddleOf("farmland_0");
        Drag(from, PixelOf(place) - from);
        Wait(0.6);
        EXPECT_EQ(PlannedTile(), place) << mode;
        Tap("btn_Confirm");
        Wait(0.5);
        EXPECT_TRUE(buildings.GetBuildingDaoByIndex(place)) << mode;
        Tap("btn_square_cancle");
        ExpectNothingLeft();
        place = Hall() + TileIndex{-8, 0};
    }
}

TEST_F(PlacingTest, ADroppedBuildingStaysThereAndSaysWhatIsWrong) {
    for (const char* mode : {"move_with_camera", "drag_move"}) {
        app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, mode);
        Scene().Need<BuildingPlacement>().InitBuildingPlaceHolder(Config("house_0"), Hall());
        Wait(0.6);
        EXPECT_EQ(PlannedTile(), Hall()) << mode;
        EXPECT_TRUE(app.Need<Scenes>().Find("reasons/building_failed_label_error")) << mode;
        Tap("btn_square_cancle");
        Wait(0.3);
    }
}

TEST_F(PlacingTest, EachDescriptionIsReadFromItsTop) {
    OpenList("all");
    auto& text = Named<ScrollRect>("chosen/building/text");
    text.SetNormalizedPosition({0, 0});
    ASSERT_GT(text.Offset().y, 0);
    Tap("content/farmland_0");
    Wait(0.3);
    EXPECT_EQ(text.Offset().y, 0);
}

TEST_F(PlacingTest, RulesOfOneKindShareAHeading) {
    OpenList("all");
    for (const char* building : {"farmland_0", "house_0"}) {  // A house has two good neighbours, and a bad one.
        Tap("content/" + std::string(building));
        Wait(0.3);
    }
    std::set<std::string> headings;
    const auto rules = Named<BuildingIntro>("chosen/building").descrip_holder->GetAllWithin<BuildingIntroItem>();
    for (const Ref<BuildingIntroItem>& rule : rules) {
        if (!rule->GetObject().IsActive()) continue;
        EXPECT_TRUE(headings.insert(rule->TitleText->ParsedText()).second);
    }
    EXPECT_EQ(headings.size(), 2u);
}

TEST_F(PlacingTest, ADragAlongTheListOnlyScrollsIt) {
    for (const BuildingConfig& building : match.Need<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>())
        match.Need<ResourceModel>().AddFreeBuilding(building.key, 1);
    OpenList("all");
    const float before = MiddleOf("farmland_0").x;
    const Vector2 from = {900, MiddleOf("farmland_0").y};
    Drag(from, {-500, 60});
    Wait(0.3);
    EXPECT_LT(MiddleOf("farmland_0").x, before - 200);
    EXPECT_TRUE(Scene().Need<PanelSystem>().CurrentHasPanelShow());
    EXPECT_FALSE(Scene().Need<BuildingPlacement>().PlaceHolder());
}

TEST_F(PlacingTest, ACardThatIsTooDearSaysSoWhenItIsDraggedOut) {
    const ResourceModel& stock = match.Need<ResourceModel>();
    match.Need<ResourceModel>().OnMakeResourceModification({{"wood", -stock.GetResourceLeftByKey("wood")}});
    OpenList("food");
    const Vector2 from = MiddleOf("farmland_0");
    Drag(from, PixelOf(Hall() + TileIndex{7, 0}) - from);
    EXPECT_THAT(Hint(), testing::HasSubstr(app.Need<Localization>().GetResourceNameByKey("wood")));
    Wait(0.5);
    EXPECT_TRUE(Scene().Need<PanelSystem>().CurrentHasPanelShow()) << "to choose another";
    Wait(4);  // The hint has gone.
    buildings.GetHeadquarter(Everybody)->damaged = true;
    Drag(from, PixelOf(Hall() + TileIndex{7, 0}) - from);
    EXPECT_EQ(Hint(), app.Need<Localization>().Translate("要等城镇中心建好"));
}

TEST_F(PlacingTest, WhatIsDroppedUnderItsDescriptionComesOutFromThere) {
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "drag_move");
    const auto& view = Scene().Get<CameraUtil>();
    const Vector2 size = view.ScreenSize();
    const TileIndex place =
        MapAlgorithms::GetTileIndexByPosition(view.GetScreenWorldPosition({size.x * 0.15f, size.y / 2}, 1));
    Scene().Need<BuildingPlacement>().InitBuildingPlaceHolder(Config("house_0"), place);
    Wait(1);
    EXPECT_EQ(PlannedTile(), place);
    EXPECT_GT(PixelOf(place).x, size.x * 0.35f);

    const Vector2 from = PixelOf(place);
    Drag(from, Vector2{size.x * 0.2f, from.y} - from);
    Wait(1);
    EXPECT_GT(PixelOf(PlannedTile()).x, size.x * 0.35f);

    TapAt({size.x * 0.33f, size.y / 2});
    const Rect sheet = Named<RectTransform>("building_intro_panel/sheet").WorldRect();
    Wait(1);
    EXPECT_GT(Named<RectTransform>("building_confirm_view/cancel").WorldRect().x, sheet.x + sheet.width);
}

TEST_F(PlacingTest, WhereverTheMapIsMovedTheBuildingCanBePlaced) {
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "drag_move");
    for (const auto& [width, height] : {std::pair(1280, 720), {1920, 1080}, {2400, 1080}, {1024, 768}}) {
        screen.Resize(width, height);
        Wait(0.3);
        Choose("pop", "house_0");
        Wait(0.5);
        const float far = float(height) * 0.6f;
        for (const Vector2 way : {Vector2{-far, 0}, {0, -far}, {far, 0}, {far, 0}, {0, far}, {0, far}, {-far, -far}}) {
            const Vector2 from = Vector2{float(width) * 0.65f, float(height) * 0.5f} - way / 2;
            for (int part = 1; part <= 4; ++part) {  // A building near a rim, too.
                Drag(from, way / 4, 5, 3);
                Wait(0.1);
                const Rect sheet = RectOf("building_intro_panel/sheet"), corner = RectOf("btn_Confirm");
                EXPECT_GT(PixelOf(PlannedTile()).x, sheet.Max().x) << width;
                EXPECT_TRUE(Named<Button>("btn_Confirm").interactable) << width;
                for (const char* name : {"building_confirm_view/cancel", "building_confirm_view/confirm"}) {
                    const Rect button = RectOf(name);
                    EXPECT_GE(button.x, sheet.Max().x) << name << " " << width;
                    EXPECT_GE(button.y, corner.Max().y) << name << " " << width;
                    EXPECT_LE(button.Max().x, float(width)) << name << " " << width;
                    EXPECT_LE(button.Max().y, float(height)) << name << " " << width;
                }
            }
        }
        Tap("btn_square_cancle");
        Wait(0.3);
    }
}

TEST_F(PlacingTest, TheNextPlaceIsFreeAndTheLastOneEndsIt) {
    MapGrid& land = match.Need<MapGrid>();
    std::ranges::fill(land.state.Values(), TileState::Hidden);
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(Hall(), 13))
        land.state[tile] = TileState::Unlocked;
    match.Need<ResourceModel>().AddFreeBuilding("house_0", 100);
    Choose("pop", "house_0");
    size_t count = buildings.GetBuildingList().size();
    while (Scene().Need<BuildingPlacement>().PlaceHolder() && count < 100) {
        Tap("btn_Confirm");
        Wait(0.6);
        EXPECT_EQ(buildings.GetBuildingList().size(), ++count) << "nothing is proposed where it cannot stand";
    }
    EXPECT_THAT(count, testing::AllOf(testing::Gt(10u), testing::Lt(100u)));
    EXPECT_EQ(Hint(), app.Need<Localization>().GetLocalizedStr("building_no_place_nearby"));
    ExpectNothingLeft();
}

TEST_F(PlacingTest, ATapCloseToTheBuildingIsAnswered) {
    const TileIndex place = Hall() + TileIndex{8, 0};
    auto& terrain = match.Need<MapGrid>().terrain;
    const TileType land = terrain[place + TileIndex{2, 0}];
    const auto fillBeside = [&](TileType type) {
        for (int y = -3; y <= 3; ++y) terrain[place + TileIndex{2, y}] = type;
    };
    for (const char* mode : {"move_with_camera", "drag_move"}) {
        app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, mode);
        Choose("food", "farmland_0");
        TapTile(place - TileIndex{1, 0});
        TapTile(place);
        EXPECT_EQ(PlannedTile(), place) << mode << ": on its own ground";
        fillBeside(TileType::WATER);
        EXPECT_EQ(Hint(), "");
        TapTile(place + TileIndex{1, 0});
        EXPECT_EQ(PlannedTile(), place) << mode;
        EXPECT_EQ(Hint(), app.Need<Localization>().GetBuildingFailedError(BuildingFailedError::TILE_CONFLICT)) << mode;
        fillBeside(land);
        Tap("btn_square_cancle");
        Wait(5);  // Until the hint has gone.
    }
}

TEST_F(PlacingTest, TheListLeavesTheCountdownInView) {
    OpenList("food");
    const EnemyPromptArg prompt = {.textKey = "enemy_generate_alert", .seconds = 100};
    Scene().Need<EventBus>().Ask<SHOW_ENEMY_PROMPT>(prompt);
    for (const auto& [width, height] : {std::pair(1280, 720), {1920, 1080}, {2400, 1080}, {1024, 768}}) {
        screen.Resize(width, height);
        Wait(0.5);
        const Rect countdown = RectOf("enemy_prompt");
        EXPECT_FALSE(countdown.IsEmpty());
        EXPECT_TRUE(Intersection(countdown, RectOf("chosen")).IsEmpty()) << width;
    }
}

TEST_F(PlacingTest, ALessonsPlaceBelowTheBuildingCanBeTapped) {
    struct OnePlace : GuideStepLimits {
        TileIndex place;
        bool IsBuildingStep() const override { return true; }
        bool CanBuildAt(std::string_view, TileIndex index) const override { return index == place; }
        bool CanBuildWall(std::span<const TileIndex>) const override { return false; }
        TileIndex TileUnlockTarget() const override { return GuideSystem::NoTile; }
    };
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "drag_move");
    Choose("food", "farmland_0");
    OnePlace lesson;
    lesson.place = PlannedTile() + TileIndex{1, 0};
    auto& guide = Scene().Get<GuideSystem>();
    guide.isWorking = true;
    guide.limits = &lesson;
    TapAt(PixelOf(lesson.place));
    EXPECT_EQ(PlannedTile(), lesson.place);
    guide.limits = nullptr;
}

TEST_F(PlacingTest, AFingerOnABuildingThatFollowsTheMapMovesTheMap) {
    Choose("pop", "house_0");
    const TileIndex start = PlannedTile();
    const Vector2 from = PixelOf(start);
    Drag(from, PixelOf(start - TileIndex{3, -2}) - from);
    Wait(0.5);
    EXPECT_EQ(PlannedTile(), start + (TileIndex{3, -2}));
}

TEST_F(PlacingTest, ALessonTakesATapBesideItsMarkAsOneOnIt) {
    struct OnlyThere : GuideStepLimits {
        TileIndex place;
        explicit OnlyThere(TileIndex place) : place(place) {}
        bool IsBuildingStep() const override { return true; }
        bool CanBuildAt(std::string_view, TileIndex index) const override { return index == place; }
        bool CanBuildWall(std::span<const TileIndex>) const override { return true; }
        TileIndex TileUnlockTarget() const override { return GuideSystem::NoTile; }
    };
    Choose("pop", "house_0");
    const OnlyThere limits(Hall() + TileIndex{6, -3});
    GuideSystem& guide = Scene().Get<GuideSystem>();
    guide.isWorking = true;
    guide.limits = &limits;
    TapTile(limits.place + TileIndex{1, -1});
    EXPECT_EQ(PlannedTile(), limits.place);
    TapTile(limits.place + TileIndex{2, 0});
    EXPECT_EQ(PlannedTile(), limits.place + (TileIndex{2, 0}));
    guide.limits = nullptr;
}

TEST_F(PlacingTest, AWallIsLaidAroundACorner) {
    match.Need<ResourceModel>().AddFreeBuilding("wall_0", 20);
    Choose("battle", "wall_0");
    TapTile(Hall() + TileIndex{6, -6});
    const TileIndex start = PlannedTile();
    Tap("btn_Confirm");
    Wait(0.5);
    Tap("wall_confirm_view/right");
    Wait(0.5);
    const auto drag = [this](TileIndex from, TileIndex way) {
        Drag(MiddleOf("wall_confirm_view/handle"), PixelOf(from + way) - PixelOf(from), 8, 1);
        Wait(0.5);
    };
    const TileIndex corner = start + TileIndex{1, 0};
    drag(corner, {0, -4});
    drag(corner + TileIndex{0, -4}, {0, 1});
    Tap("btn_square_rollback");
    Wait(0.5);
    Tap("btn_Confirm");
    Wait(0.5);
    for (const TileIndex piece : {TileIndex{0, 0}, {1, 0}, {1, -1}, {1, -2}})
        EXPECT_TRUE(buildings.GetBuildingDaoByIndex(start + piece)) << piece.x << " " << piece.y;
    EXPECT_FALSE(buildings.GetBuildingDaoByIndex(start + (TileIndex{1, -3}))) << "taken back";
    ExpectNothingLeft();
}

TEST_F(PlacingTest, ADoubleTapOnAButtonThatGoesPressesNoOther) {
    const auto tapTwice = [this](const char* button) {
        const Vector2 place = MiddleOf(button);
        TapAt(place);
        Wait(0.3);
        TapAt(place);
    };
    Choose("pop", "house_0");
    tapTwice("btn_square_cancle");
    ExpectNothingLeft();
    EXPECT_FALSE(app.Need<Scenes>().Find("research_resource_view"));

    match.Need<ResourceModel>().AddFreeBuilding("wall_0", 20);
    Choose("battle", "wall_0");
    TapTile(Hall() + TileIndex{6, -6});
    const size_t before = buildings.GetBuildingList().size();
    tapTwice("btn_Confirm");
    Wait(0.5);
    EXPECT_TRUE(app.Need<Scenes>().Find<WallPlaceHolder>());
    EXPECT_EQ(buildings.GetBuildingList().size(), before) << "the wall has only begun";
    tapTwice("btn_Confirm");
    ExpectNothingLeft();
    EXPECT_EQ(buildings.GetBuildingList().size(), before + 1);
}

TEST_F(PlacingTest, AWallAnswersATapThatLaysNothing) {
    match.Need<ResourceModel>().AddFreeBuilding("wall_0", 20);
    Choose("battle", "wall_0");
    Tap("btn_Confirm");
    Wait(1);
    const auto answerTo = [&](Vector2 pixel) {
        TapAt(pixel);
        Frame();
        const Ref<Object> hint = app.Need<Scenes>().Find("hint_text");
        const std::string answer = hint ? hint->GetWithin<Label>()->ParsedText() : "";
        Wait(3);
        return answer;
    };
    const auto& texts = app.Need<Localization>();
    EXPECT_EQ(answerTo(MiddleOf("wall_confirm_view/handle")), texts.GetLocalizedStr("wall_drag_too_short"));
    EXPECT_EQ(answerTo({900, 300}), texts.GetLocalizedStr("wall_drag_too_short"));
    EXPECT_EQ(answerTo(MiddleOf("operations/roll_back")), texts.GetLocalizedStr("wall_first_piece"));
    EXPECT_EQ(answerTo(MiddleOf("btn_square_rollback")), texts.GetLocalizedStr("wall_first_piece"));
    Tap("ResourcePanel/stock/population");
    EXPECT_TRUE(app.Need<Scenes>().Find("resource_intro"));
}

TEST_F(PlacingTest, AWallTellsWhatAllOfItTakes) {
    match.Need<ResourceModel>().AddFreeBuilding("wall_0", 2);
    Choose("battle", "wall_0");
    TapTile(Hall() + TileIndex{6, -6});
    Tap("btn_Confirm");
    Wait(0.5);
    EXPECT_TRUE(Named("wall_price/free").IsActive());
    const Ref<WallPlaceHolder> wall = app.Need<Scenes>().Find<WallPlaceHolder>();
    wall->OnDrag(1, MapAlgorithms::GetTilePositionByTileIndex(wall->Head() + TileIndex{4, 0}));
    Frame();
    const auto& price = *Named("wall_price/cost").GetWithin<BuildingResourceItem>();
    EXPECT_EQ(price.text->ParsedText(), "6") << "for three, before the finger lifts";
    wall->OnDragEnd();
    Wait(0.5);
    EXPECT_EQ(price.text->ParsedText(), "6");
    EXPECT_THAT(Named<Label>("wall_price/title").ParsedText(), testing::EndsWith("×5"));
    const Color payable = price.text->GetColor();
    match.Need<ResourceModel>().OnMakeResourceModification(
        {{"wood", 5 - match.Need<ResourceModel>().GetResourceLeftByKey("wood")}});
    Frame();
    EXPECT_NE(price.text->GetColor(), payable);
    Tap("btn_square_cancle");
    Wait(0.3);
    EXPECT_FALSE(app.Need<Scenes>().Find("wall_price"));
}

// Without views: the wall itself.
struct WallTest : PlacingTest {
    WallTest() {
        match.Need<ResourceModel>().AddFreeBuilding("wall_0", 20);
        wall = Scene().Need<BuildingPlacement>().GetObject().AddChild("wall")->Add<WallPlaceHolder>();
        wall->InitTileAt(start, Config("wall_0"));
    }
    void DragTo(float x, float y) {
        wall->OnDrag(1, MapAlgorithms::GetTilePositionByTileIndex(start) + Vector3{x, 0, y});
    }

    const TileIndex start = Hall() + TileIndex{6, -6};
    Ref<WallPlaceHolder> wall;
};

TEST_F(WallTest, ADragRoundsItsLengthAndRunsBackToTheLastCorner) {
    for (const auto& [length, pieces] : {std::pair(2.5f, 2), {3.5f, 4}, {3.4f, 3}}) {
        DragTo(length, 0.4f);
        wall->OnDragEnd();
        EXPECT_EQ(wall->Head(), start + (TileIndex{pieces, 0})) << length;
        while (wall->CanRollBack()) wall->RollBack();
    }
    wall->OnMoveByIndex(1);
    wall->OnMoveByIndex(0);
    wall->OnMoveByIndex(2);
    EXPECT_EQ(wall->Head(), start + (TileIndex{1, 0})) << "a step back takes the piece away";
    wall->OnMoveByIndex(0);
    wall->OnDrag(2, MapAlgorithms::GetTilePositionByTileIndex(start + TileIndex{1, -5}));
    wall->OnDragEnd();
    EXPECT_EQ(wall->Head(), start + (TileIndex{1, 0})) << "not around the corner";
}

TEST_F(WallTest, ADragThatLaysNothingSaysWhy) {
    const auto& texts = app.Need<Localization>();
    const auto hints = [this] {
        std::vector<std::string> told;
        for (const auto& hint : app.Need<Scenes>().Root().GetAllWithin<HintText>())
            told.push_back(hint->GetObject().GetWithin<Label>()->ParsedText());
        return told;
    };
    MapGrid& land = match.Need<MapGrid>();
    const TileIndex next = start + TileIndex{1, 0};
    const auto tellsOnce = [&](float length, double seconds, const std::string& reason) {
        DragTo(length, 0);
        Wait(seconds);
        DragTo(length, 0);
        wall->OnDragEnd();
        EXPECT_EQ(wall->Head(), start);
        Frame();
        EXPECT_THAT(hints(), testing::ElementsAre(reason)) << length << " " << seconds;
        Wait(4);
        EXPECT_THAT(hints(), testing::IsEmpty());
    };
    tellsOnce(0.4f, 0, texts.GetLocalizedStr("wall_drag_too_short"));
    for (const float length : {0.4f, 3.0f, 0.4f}) DragTo(length, 0);
    wall->OnDragEnd();
    Frame();
    EXPECT_THAT(hints(), testing::IsEmpty()) << "the player has taken it back";
    land.terrain[next] = TileType::TREE_RES;
    for (const double seconds : {0.1, 1.5, 3.0})
        tellsOnce(2, seconds, texts.GetBuildingFailedError(BuildingFailedError::TILE_CONFLICT));
    land.state[next] = TileState::Hidden;
    tellsOnce(1, 3, texts.GetBuildingFailedError(BuildingFailedError::FOG));
    land.state[next] = TileState::Unlocked;
    land.terrain[next] = TileType::LAND;
    Add("house_0", next - Hall());
    tellsOnce(1, 3, texts.GetBuildingFailedError(BuildingFailedError::TILE_HAS_BUILDING));
}

}  // namespace placing_test
