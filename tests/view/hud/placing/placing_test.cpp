#include <gmock/gmock.h>

#include <set>

#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/text/label.h"
#include "sim/building/placement_rules.h"
#include "sim/units/enemies/wave_alerts.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/soldiers/defence_towers.h"
#include "view/guide/guide_system.h"
#include "view/hud/building/building_head_holder.h"
#include "view/hud/building/building_resource_item.h"
#include "view/hud/placing/building_confirm_view.h"
#include "view/hud/placing/building_intro.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/placing/placing_fixture.h"
#include "view/settings/settings_util.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"

namespace placing_test {

struct PlacingTest : PlacingFixture {
    // Checks all texts above buildings, and returns the number of lines on the screen.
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

// The list and the panel beside the place must show the prices in the same order.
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

TEST_F(PlacingTest, ExperienceIsTheFirstOfABuildingsGains) {
    OpenList("all");
    for (const char* building : {"library_0", "house_0"}) {
        Tap("content/" + std::string(building));
        Wait(0.3);
        const auto gains = Named("chosen/building").FindWithin("gain/items")->GetAllWithin<BuildingResourceItem>();
        ASSERT_GT(gains.size(), 1u);
        EXPECT_EQ(gains[0]->title->ParsedText(), "Experience") << building;
    }
}

TEST_F(PlacingTest, HousesGoOnInARow) {
    const TileIndex first = Hall() + TileIndex{6, -3};
    Choose("pop", "house_0");
    TapTile(first);
    std::vector<TileIndex> row;
    for (int house = 0; house < 3; ++house) {
        row.push_back(PlannedTile());
        Tap("btn_Confirm");
        Tap("btn_Confirm");  // An accidental second tap.
        Wait(0.5);
    }
    Frame([](Input& input) { input.strokes = {{KeyStroke::Escape}}; });  // Escape does the same as the button "Done".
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
    Frame({}, 1);  // A long frame, as on a slow device. The player may still tap where the buttons were.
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
    EXPECT_EQ(Hint(), app.Need<Localization>().GetBuildingFailedError(BuildingFailedError::TILE_CONFLICT));

    const ResourceModel& stock = match.Need<ResourceModel>();
    match.Need<ResourceModel>().OnMakeResourceModification({{"wood", -stock.GetResourceLeftByKey("wood")}});
    Wait(4);  // The hint has disappeared.
    TapTile(Hall() + TileIndex{6, -3});
    Wait(0.3);
    EXPECT_FALSE(Named<Button>("btn_Confirm").interactable);
    Tap("btn_Confirm");
    EXPECT_THAT(Hint(), testing::HasSubstr(app.Need<Localization>().GetResourceNameByKey("wood")));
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

TEST_F(PlacingTest, APressOnTheListThatHasJustClosedMovesNothing) {
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "drag_move");
    OpenList("pop");
    const Vector2 start = MiddleOf("chosen/start");
    Tap("house_0");  // The building is already selected, so this tap starts to place it.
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

TEST_F(PlacingTest, ATowerDroppedWhereItCannotStandGoesToTheNearestGoodPlace) {
    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", match.Need<MatchSetup>().localPlayerId);
    const BuildingConfig& tower = Config("arrow_tower");
    const auto why = [this](auto reason) { return app.Need<Localization>().GetBuildingFailedError(reason); };
    for (int house = 0; house < 9; ++house) Add("house_0", {8 + house % 3 * 3, house / 3 * 3 - 3});
    const TileIndex house = Hall() + TileIndex{11, 0}, lane = house + TileIndex{2, 0};
    const auto expectGoodPlaceBeside = [&](TileIndex dropped, const char* mode) {
        EXPECT_GT(std::abs(PlannedTile().x - dropped.x) + std::abs(PlannedTile().y - dropped.y), 3) << mode;
        EXPECT_EQ(PlannedTile(), *match.Need<PlacementRules>().FindNearestPlace(tower, dropped)) << mode;
        EXPECT_TRUE(Named<Button>("btn_Confirm").interactable) << mode;
    };
    for (const char* mode : {"move_with_camera", "drag_move"}) {
        app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, mode);
        Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(lane), false);
        Scene().Need<BuildingPlacement>().InitBuildingPlaceHolder(tower, lane);
        Wait(0.6);
        expectGoodPlaceBeside(lane, mode);
        EXPECT_EQ(Hint(), why(BuildingFailedError::TOO_CLOSE)) << mode;
        if (mode == std::string("drag_move")) {
            Drag(PixelOf(PlannedTile()), PixelOf(house) - PixelOf(PlannedTile()), 4);
            Wait(0.6);
            expectGoodPlaceBeside(house, "dragged on");
        }
        Tap("btn_square_cancle");
        Wait(3);
    }
}

TEST_F(PlacingTest, AHouseDroppedBeyondTheEdgeOfTheMapStaysInViewAndSaysWhy) {
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "drag_move");
    const int width = match.Need<MapGrid>().Width();
    const TileIndex edge = {Hall().x, width - 25};
    Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(edge), false);
    Scene().Need<BuildingPlacement>().InitBuildingPlaceHolder(Config("house_0"), edge);
    Wait(0.6);
    const Vector2 from = PixelOf(PlannedTile());
    Drag(from, PixelOf({edge.x, width + 5}) - from, 4);
    Wait(0.6);
    EXPECT_GT(PlannedTile().y, edge.y);
    EXPECT_LT(PixelOf(PlannedTile()).y, float(screen.Height()));
    EXPECT_FALSE(Named<Button>("btn_Confirm").interactable);
    EXPECT_TRUE(app.Need<Scenes>().Find("reasons/building_failed_label_error"));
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
    for (const char* building : {"farmland_0", "house_0"}) {  // Two kinds of neighbours suit a house, one does not.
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
    Wait(4);  // The hint has disappeared.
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
            for (int part = 1; part <= 4; ++part) {  // Checks the buttons after each quarter of the way.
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
        Wait(5);  // The hint has to disappear first.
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

// A lesson that requires this place.
struct OnePlace : GuideStepLimits {
    TileIndex place;
    explicit OnePlace(TileIndex place) : place(place) {}
    bool IsBuildingStep() const override { return true; }
    bool CanBuildAt(std::string_view, TileIndex index) const override { return index == place; }
    bool CanBuildWall(std::span<const TileIndex>) const override { return false; }
    TileIndex TileUnlockTarget() const override { return GuideSystem::NoTile; }
};

TEST_F(PlacingTest, ALessonsPlaceBelowTheBuildingCanBeTapped) {
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "drag_move");
    Choose("food", "farmland_0");
    const OnePlace lesson(PlannedTile() + TileIndex{1, 0});
    auto& guide = Scene().Get<GuideSystem>();
    guide.isWorking = true;
    guide.limits = &lesson;
    TapAt(PixelOf(lesson.place));
    EXPECT_EQ(PlannedTile(), lesson.place);
    guide.limits = nullptr;
}

TEST_F(PlacingTest, ALessonsReasonsStayOnTheScreen) {
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "drag_move");
    Scene().Get<GuideSystem>().isWorking = true;
    const TileIndex place = Hall() + TileIndex{0, -6};
    Scene().Need<BuildingPlacement>().InitBuildingPlaceHolder(Config("house_0"), place);
    std::ranges::fill(match.Need<MapGrid>().terrain.Values(), TileType::WATER);
    for (const int side : {-1, 1}) {
        const TileIndex beside = place + TileIndex{side * 11, 0};
        Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(beside), false);
        Wait(0.5);
        const Rect reasons = RectOf("building_confirm_view/reasons");
        EXPECT_GT(reasons.width, 100);
        EXPECT_TRUE(reasons.x > -1 && reasons.Max().x < 1281) << reasons.x << " " << reasons.Max().x;
    }
}

TEST_F(PlacingTest, AFingerOnABuildingThatFollowsTheMapMovesTheMap) {
    Choose("pop", "house_0");
    const TileIndex start = PlannedTile();
    const Vector2 from = PixelOf(start);
    Drag(from, PixelOf(start - TileIndex{3, -2}) - from, 5, 3);
    Wait(0.5);
    EXPECT_EQ(PlannedTile(), start + (TileIndex{3, -2}));
}

TEST_F(PlacingTest, ALessonTakesATapBesideItsMarkAsOneOnIt) {
    Choose("pop", "house_0");
    const OnePlace limits(Hall() + TileIndex{6, -3});
    GuideSystem& guide = Scene().Get<GuideSystem>();
    guide.isWorking = true;
    guide.limits = &limits;
    for (const bool mustBeThere : {true, false}) {
        guide.ControlBuildingPosition = mustBeThere;
        TapTile(limits.place + TileIndex{1, -1});
        EXPECT_EQ(PlannedTile(), limits.place) << mustBeThere;
        TapTile(limits.place + TileIndex{2, 0});
        EXPECT_EQ(PlannedTile(), limits.place + (TileIndex{2, 0})) << mustBeThere;
    }
    guide.limits = nullptr;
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

}  // namespace placing_test
