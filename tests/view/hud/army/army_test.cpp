#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/ui/text/label.h"
#include "sim/commands/commands.h"
#include "sim/data/localization.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/map/map_grid.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/army_events.h"
#include "sim/units/soldiers/defence_towers.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/hud/army/battle_group_detail_view.h"
#include "view/hud/army/own_towers.h"
#include "view/hud/placing/building_placement.h"
#include "view/hud/placing/dragged_building.h"
#include "view/hud/placing/placing_events.h"
#include "view/map/tiles_around.h"
#include "view/render/meshes/ring_effect.h"
#include "view/settings/settings_util.h"
#include "view/test_room_scene.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/hints/hint_text.h"
#include "view/ui/widgets/hints/message_view.h"
#include "view/ui/widgets/items/preset_card_detail_item.h"

namespace army_test {

TEST(OwnTowers, LeaveOutThoseOfAllies) {
    TestRoomScene game(GameMode::Cooperation);
    Match& match = game.GetMatch();
    const DefenceTowerDao& kind = *match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", 1);
    const TileIndex hall = match.Need<BuildingModel>().GetHeadquarter(1)->index;
    const auto build = [&](int64_t player, TileIndex fromHall) -> BuildingDao& {
        return match.Need<BuildingLife>().Add(*kind.building, player, hall + fromHall, true);
    };
    const MatchView& view = game.Scene().Need<MatchView>();
    build(2, {5, 0}).health = 1;
    EXPECT_TRUE(OwnTowers(view, kind).empty());
    EXPECT_EQ(HealthOf(OwnTowers(view, kind)), 1);
    build(1, {-5, 0});
    EXPECT_EQ(OwnTowers(view, kind).size(), 1u);
}

TEST(SoldierCard, SendsSoldiersWhereTheyWereDraggedThoughTheLineHesitates) {
    TestRoomScene game(GameMode::Cooperation);
    game.Play(2);
    for (Match* match : {&game.GetMatch(), &game.other}) match->Need<SoldierGroups>().AddSoldierGroup(0, 0, 1);
    game.Play(2);
    const TileIndex goal = game.GetMatch().Need<BuildingModel>().GetHeadquarter(1)->index + TileIndex{6, 6};
    const Vector3 pixel =
        game.Scene().Get<CameraUtil>().WorldToScreenPoint(MapAlgorithms::GetTilePositionByTileIndex(goal));
    const Vector2 card = game.MiddleOf("soldier_group_btn");
    // Meanwhile, no frame arrives.
    game.Drag(card, Vector2{pixel.x, pixel.y} - card);
    game.Wait(0.5);
    game.TapAt(card);
    game.Play(1);
    for (const auto& [id, soldier] : game.GetMatch().Need<SoldierModel>().GetAllSoldierList()) {
        const Vector2 way = {float(soldier.target.x) - float(goal.x), float(soldier.target.y) - float(goal.y)};
        EXPECT_LT(Length(way), 6) << "soldier " << id;
    }
}

class ArmyBar : public TestTownScene, public testing::Test {
protected:
    ArmyBar() {
        Seconds(1);
        match.Need<SoldierGroups>().AddSoldierGroup(0, 0, LocalPlayer);
        Seconds(1);
    }

    // Checks that the back key cancels the drag, although the finger moves on.
    void ExpectBackKeyCallsOff(const char* button, Vector2 finger, Vector2 drop) {
        Frame([&](Input& input) {
            input.touches = {{0, TouchPhase::Stationary, finger}};
            input.strokes = {{KeyStroke::Escape}};
        });
        Touch(0, TouchPhase::Moved, drop);
        Seconds(0.5);
        EXPECT_TRUE(Rings().empty()) << button;
        Touch(0, TouchPhase::Ended, drop);
        Seconds(0.5);
        EXPECT_FALSE(Scene().Need<BuildingPlacement>().PlaceHolder());
        EXPECT_FALSE(Scene().Need<PanelSystem>().CurrentHasPanelShow());
    }
    Vector2 PixelOf(TileIndex tile) {
        const Vector3 pixel =
            Scene().Get<CameraUtil>().WorldToScreenPoint(MapAlgorithms::GetTilePositionByTileIndex(tile));
        return {pixel.x, pixel.y};
    }
    // The radii of the visible rings. They show the reach of units that the player drags or places.
    std::vector<float> Rings() {
        std::vector<float> radii;
        for (const auto& ring : app.Need<Scenes>().Root().GetAllWithin<RingEffect>()) {
            if (ring->GetObject().IsActive()) radii.push_back(ring->defaultRadius);
        }
        return radii;
    }
    void DragByMouse(Vector2 to, const std::string& button = "soldier_group_btn") {
        const Vector2 from = MiddleOf(button);
        MoveMouse(from);
        Frame([&](Input& input) { input.FeedMouse(true, from); });
        for (int step = 1; step <= 10; ++step) MoveMouse(from + (to - from) * (float(step) / 10));
        Frames(5);
        ringsInDrag = Rings();
        Frame([&](Input& input) { input.FeedMouse(false, to); });
        Seconds(0.5);
    }
    SoldierCell Post() {
        const auto& army = match.Need<SoldierModel>();
        return army.GetSoldierListByGroupId(army.GetPlayerSoldierGroupList()[0]->groupId)[0]->target;
    }
    const TileIndex hall = buildings.GetHeadquarter(Everybody)->index;
    std::vector<float> ringsInDrag;
};

TEST_F(ArmyBar, TheLandShowsHowFarADraggedGroupStrikes) {
    DragByMouse(PixelOf(hall + TileIndex{-4, -4}));
    const SoldierModel& army = match.Need<SoldierModel>();
    const SoldierGroupDao& group = *army.GetPlayerSoldierGroupList()[0];
    const Fix reach = army.GetSoldierConfig(group, 0)->atk_distance * group.buffs.AttackDistanceRate();
    EXPECT_THAT(ringsInDrag, testing::ElementsAre(float(reach)));
    EXPECT_THAT(Rings(), testing::IsEmpty());
}

TEST_F(ArmyBar, ANewTowerShowsItsRangeAndFigures) {
    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", match.Need<MatchSetup>().localPlayerId);
    Seconds(1);
    DragByMouse(PixelOf(hall + TileIndex{-5, -5}), "building_group_btn");
    ASSERT_EQ(ringsInDrag.size(), 1u);
    EXPECT_GT(ringsInDrag[0], 5);
    EXPECT_EQ(Rings(), ringsInDrag) << "it is still to be confirmed";
    std::string figures;
    for (const auto& figure : Named("building_intro_panel").GetAllWithin<PresetCardDetailItem>())
        figures += figure->textContent->ParsedText() + " ";
    EXPECT_THAT(figures, testing::HasSubstr(fmt::format(" {:.1f} ", ringsInDrag[0])));
    EXPECT_FALSE(Named("building_intro_panel").FindWithin("return")->IsActive()) << "no list has it";
    Tap("btn_square_cancle");
    Seconds(0.5);
    EXPECT_THAT(Rings(), testing::IsEmpty());
}

TEST_F(ArmyBar, SoldiersGoWhereTheMouseDropsThem) {
    const TileIndex goal = hall + TileIndex{-4, -4};
    DragByMouse(PixelOf(goal));
    const SoldierCell post = Post();
    EXPECT_LE(Distance(Vector2{float(post.x), float(post.y)}, Vector2{float(goal.x), float(goal.y)}), 2);
}

TEST_F(ArmyBar, SoldiersGoWhereThePlayerSawTheFingerNotWhereItIsInALaterView) {
    const TileIndex goal = hall + TileIndex{-4, -4};
    match.Need<GameTimer>().Pause();
    DragByMouse(PixelOf(goal));
    Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(hall + TileIndex{8, 8}),
                                                     false);
    Frames(2);
    match.Need<GameTimer>().Resume();
    Seconds(1);
    const SoldierCell post = Post();
    EXPECT_LE(Distance(Vector2{float(post.x), float(post.y)}, Vector2{float(goal.x), float(goal.y)}), 2);
}

TEST_F(ArmyBar, AnAllysNewGroupTakesNoCardOutOfTheHand) {
    const SoldierCell before = Post();
    Touch(0, TouchPhase::Began, MiddleOf("soldier_group_btn"));
    Touch(0, TouchPhase::Moved, PixelOf(hall + TileIndex{-4, -4}));
    Seconds(0.5);
    Scene().Need<EventBus>().Dispatch<ON_BATTLE_GROUP_MODIFIED>();
    Touch(0, TouchPhase::Ended, PixelOf(hall + TileIndex{-4, -4}));
    Seconds(0.5);
    EXPECT_NE(Post(), before);
}

TEST_F(ArmyBar, EveryTapOnACardIsAnswered) {
    const auto& camera = Scene().Need<CameraHolder>().GetObject();
    Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(hall), false);
    const Vector3 away = MapAlgorithms::GetTilePositionByTileIndex(hall + TileIndex{9, 9});
    Scene().Need<CameraHolder>().ForcedCameraFocusOn(away, true);
    Frame();
    Tap("soldier_group_btn");
    Seconds(0.6);
    EXPECT_GT(Distance(camera.Position(), away), 2) << "though the view was still on its way";

    Seconds(3);
    const auto& army = match.Need<SoldierModel>();
    for (const SoldierDao* soldier : army.GetPlayerSoldierList())
        match.Need<SoldierGroups>().OnSoldierDead(soldier->soldier_id, {});
    Seconds(0.5);
    ASSERT_TRUE(army.GetPlayerSoldierList().empty());
    Tap("soldier_group_btn");
    Frames(2);
    EXPECT_EQ(app.Need<Scenes>().Root().GetAllWithin<HintText>().back()->text->ParsedText(),
              app.Need<Localization>().Translate("他们都倒下了，过一会儿会归队"));

    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", match.Need<MatchSetup>().localPlayerId);
    Seconds(1);
    Tap("building_group_btn");
    Frames(2);
    EXPECT_EQ(app.Need<Scenes>().Root().GetAllWithin<HintText>().back()->text->ParsedText(),
              "Drag it into the town to build: " + app.Need<Localization>().GetBuildingNameByKey("arrow_tower"));
}

TEST_F(ArmyBar, SoldiersGoToTheGroundBesideTheirCards) {
    for (const Vector2 ground : {Vector2{470, 160}, {430, 145}}) {
        const SoldierCell before = Post();
        DragByMouse(ground);
        EXPECT_FALSE(app.Need<Scenes>().Find("battle_group_detail_view")) << ground.x;
        EXPECT_NE(Post(), before) << ground.x;
    }
}

TEST_F(ArmyBar, DroppedWhereNobodyCanStandTheyStandBesideIt) {
    const TileIndex closed = hall + TileIndex{-5, -5};
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(closed, 3))
        match.Need<MapGrid>().state[tile] = TileState::Hidden;
    DragByMouse(PixelOf(closed));
    const SoldierCell post = Post();
    EXPECT_LE(Distance(Vector2{float(post.x), float(post.y)}, Vector2{float(closed.x), float(closed.y)}), 4);
}

TEST_F(ArmyBar, DroppedAmidOtherSoldiersTheyStandBesideThem) {
    const TileIndex goal = hall + TileIndex{-6, -6};
    for (int group = 0; group < 3; ++group) match.Need<SoldierGroups>().AddSoldierGroup(0, 0, LocalPlayer);
    Seconds(1);
    const auto& army = match.Need<SoldierModel>();
    std::vector<const SoldierDao*> others = army.GetPlayerSoldierList();
    std::erase_if(others, [&](const SoldierDao* soldier) {
        return soldier->group_id == army.GetPlayerSoldierGroupList()[0]->groupId;
    });
    const std::vector<TileIndex> crowd = TilesAround(goal, 1);
    ASSERT_EQ(others.size(), crowd.size());
    for (size_t i = 0; i < crowd.size(); ++i) {
        const TileIndex post = crowd[i] - TileIndex{1, 1};
        match.Need<SoldierBehaviourSystem>().SetSoldierTargetById({post.x, post.y}, others[i]->soldier_id);
    }
    Seconds(0.5);
    DragByMouse(PixelOf(goal));
    const TileIndex post = Post().WeighedTile();
    EXPECT_LE(Distance(Vector2{float(post.x), float(post.y)}, Vector2{float(goal.x), float(goal.y)}), 3);
}

TEST_F(ArmyBar, WhereTheyCannotStandTheyAreNotSentAndThePlayerHearsIt) {
    for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(hall, 41))
        match.Need<MapGrid>().state[tile] = TileState::Hidden;
    const SoldierCell before = Post();
    DragByMouse(PixelOf(hall));
    EXPECT_EQ(Post(), before);
    EXPECT_EQ(Named("hint_text").GetWithin<Label>()->ParsedText(),
              app.Need<Localization>().Translate("他们在那里站不下"));
}

TEST_F(ArmyBar, DroppedBesideTheMapTheyAnswerToo) {
    const auto dropBesideMap = [this] {
        const Vector2 from = MiddleOf("soldier_group_btn");
        Scene().Need<CameraHolder>().ForcedCameraFocusOn({}, false);
        Frame();
        MoveMouse(from);
        Frame([&](Input& input) { input.FeedMouse(true, from); });
        MoveMouse({20, 80});
        Frames(5);
        Frame([](Input& input) { input.FeedMouse(false, {20, 80}); });
        Seconds(0.5);
        return Named("hint_text").GetWithin<Label>()->ParsedText();
    };
    const auto& texts = app.Need<Localization>();
    EXPECT_EQ(dropBesideMap(), texts.Translate("他们在那里站不下"));
}

TEST_F(ArmyBar, ADraggedTowerFollowsTheFinger) {
    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", match.Need<MatchSetup>().localPlayerId);
    Seconds(1);
    Touch(0, TouchPhase::Began, MiddleOf("building_group_btn"));
    for (const TileIndex way : {TileIndex{-5, -5}, {5, 5}, {-5, 5}}) {
        Touch(0, TouchPhase::Moved, PixelOf(hall + way));
        EXPECT_EQ(app.Need<Scenes>().Find<DraggedBuilding>()->GetObject().Get<BuildingPlaceHolder>()->Index(),
                  hall + way);
    }
}

TEST_F(ArmyBar, AnotherFingerNeitherLeadsNorHoldsADraggedTower) {
    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", match.Need<MatchSetup>().localPlayerId);
    Seconds(1);
    const Vector2 place = PixelOf(hall + TileIndex{-5, 5});
    Touch(0, TouchPhase::Began, PixelOf(hall + TileIndex{5, -5}));
    Touch(1, TouchPhase::Began, MiddleOf("building_group_btn"));
    Touch(1, TouchPhase::Moved, place);
    EXPECT_EQ(app.Need<Scenes>().Find<DraggedBuilding>()->FingerPosition(), place);
    Touch(1, TouchPhase::Ended, place);
    Seconds(0.5);
    EXPECT_TRUE(Scene().Need<BuildingPlacement>().PlaceHolder());
}

TEST_F(ArmyBar, ADraggedTowerCanBeCalledOff) {
    app.Need<SettingsUtil>().Choose(SettingKeys::BuildingMode, "move_with_camera");
    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", match.Need<MatchSetup>().localPlayerId);
    Seconds(1);
    for (const bool isDropped : {false, true}) {
        const Vector2 place = PixelOf(hall + TileIndex{-5, -5});
        Touch(0, TouchPhase::Began, MiddleOf("building_group_btn"));
        Touch(0, TouchPhase::Moved, place);
        if (isDropped) Touch(0, TouchPhase::Ended, place);
        EXPECT_TRUE(app.Need<Scenes>().Find<DraggedBuilding>());
        Scene().Need<EventBus>().Dispatch<ON_CANCEL_BUILD_BUILDING>();
        Touch(0, TouchPhase::Ended, place);
        Seconds(0.5);
        EXPECT_FALSE(app.Need<Scenes>().Find<DraggedBuilding>());
        EXPECT_FALSE(Scene().Need<BuildingPlacement>().PlaceHolder());
    }
}

TEST_F(ArmyBar, TheBackKeyCallsOffWhatIsDragged) {
    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", match.Need<MatchSetup>().localPlayerId);
    Seconds(1);
    const SoldierCell post = Post();
    for (const char* button : {"soldier_group_btn", "building_group_btn"}) {
        const Vector2 place = PixelOf(hall + TileIndex{-5, -5});
        Touch(0, TouchPhase::Began, MiddleOf(button));
        Touch(0, TouchPhase::Moved, place);
        Seconds(0.5);
        EXPECT_FALSE(Rings().empty());
        ExpectBackKeyCallsOff(button, place, place + Vector2{20, 0});
    }
    EXPECT_EQ(Post(), post);
    DragByMouse(PixelOf(hall + TileIndex{-4, -4}));
    EXPECT_NE(Post(), post) << "the next drag counts";
}

TEST_F(ArmyBar, TheBackKeyCallsOffADragThatIsStillOverTheBar) {
    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", match.Need<MatchSetup>().localPlayerId);
    Seconds(1);
    for (const char* button : {"soldier_group_btn", "building_group_btn"}) {
        const Vector2 beside = MiddleOf(button) + Vector2{20, 0};
        Touch(0, TouchPhase::Began, MiddleOf(button));
        Touch(0, TouchPhase::Moved, beside);
        ExpectBackKeyCallsOff(button, beside, PixelOf(hall + TileIndex{-5, -5}));
    }
}

TEST_F(ArmyBar, OnlyADragThatCanHaveSeenTheDetailsButtonOpensThem) {
    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", match.Need<MatchSetup>().localPlayerId);
    Seconds(1);
    const Vector2 details = MiddleOf("SoldierGroup/detail");
    for (const std::string button : {"soldier_group_btn", "building_group_btn"}) {
        for (const bool isQuick : {false, true}) {
            Touch(0, TouchPhase::Began, MiddleOf(button));
            Touch(0, TouchPhase::Moved, PixelOf(hall + TileIndex{-5, -5}));
            if (!isQuick) Seconds(0.5);
            Touch(0, TouchPhase::Moved, details);
            Touch(0, TouchPhase::Ended, details);
            Seconds(0.5);
            const Ref<Object> shown = app.Need<Scenes>().Find("battle_group_detail_view");
            EXPECT_NE(bool(shown), isQuick) << button;
            const bool isPlacing = bool(Scene().Need<BuildingPlacement>().PlaceHolder());
            EXPECT_EQ(isPlacing, isQuick && button == "building_group_btn");
            if (shown) shown->Get<ScreenBase>()->Close();
            Scene().Need<EventBus>().Dispatch<ON_CANCEL_BUILD_BUILDING>();
            Seconds(0.5);
        }
    }
}

TEST_F(ArmyBar, TheDetailsStayWhileABoonOfTheirsIsExplained) {
    const SoldierGroupDao& group = *match.Need<SoldierModel>().GetPlayerSoldierGroupList()[0];
    match.Need<Commands>().Send(AddHeroBuff{.id = 0, .target = group.Key()});
    Seconds(0.5);
    ShowBattleGroupDetailView(Scene(), group);
    Seconds(0.5);
    const auto isThere = [this](const char* view) { return bool(app.Need<Scenes>().Find(view)); };
    Tap("ingame_buff_item");
    Seconds(0.5);
    EXPECT_TRUE(isThere("tool_tips_view") && isThere("battle_group_detail_view"));
    Tap("ingame_buff_item");
    Seconds(0.5);
    EXPECT_TRUE(!isThere("tool_tips_view") && isThere("battle_group_detail_view"));
    Tap("ingame_buff_item");
    Tap("battle_group_detail_view/window/close");
    Seconds(0.5);
    EXPECT_FALSE(isThere("tool_tips_view") || isThere("battle_group_detail_view"));
}

TEST_F(ArmyBar, TheDetailsFollowTheFight) {
    const SoldierGroupDao& group = *match.Need<SoldierModel>().GetPlayerSoldierGroupList()[0];
    ShowBattleGroupDetailView(Scene(), group);
    Seconds(1);
    const auto shown = [this] {
        const Object& view = Named("battle_group_detail_view");
        const auto count = view.GetAllWithin<PresetCardDetailItem>().front()->textContent->ParsedText();
        return std::pair(count, view.GetWithin<ProgressBar>()->filled_image->FillAmount());
    };
    const size_t all = group.soldiers.size();
    EXPECT_EQ(shown(), std::pair(fmt::format("{0}/{0}", all), 1.0f));
    match.Need<SoldierBehaviourSystem>().SetSoldierDeadById(group.soldiers[0]->soldier_id);
    Seconds(1);
    EXPECT_EQ(shown().first, fmt::format("{}/{}", all - 1, all));
    EXPECT_NEAR(shown().second, 1 - 1.0f / float(all), 0.01f);
    Named("battle_group_detail_view").Get<ScreenBase>()->Close();

    const DefenceTowerDao& tower =
        *match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", match.Need<MatchSetup>().localPlayerId);
    BuildingDao& built = Add("arrow_tower", {-5, -5});
    Seconds(0.5);
    ShowBattleGroupDetailView(Scene(), tower);
    Seconds(1);
    EXPECT_EQ(shown().second, 1);
    built.health = built.MaxHealth() / 2;
    Seconds(1);
    EXPECT_LT(shown().second, 0.9f);
}

TEST_F(ArmyBar, MessagesStandBesideIt) {
    for (int kind = 1; kind < 7; ++kind) match.Need<SoldierGroups>().AddSoldierGroup(kind, kind, LocalPlayer);
    MessageView::ShowMessage(Scene(), "The bond of hunters is awake!");
    Seconds(0.5);
    const Rect army = RectOf("bar/groups"), message = RectOf("message_text/holder");
    EXPECT_GT(army.height, 200) << "two rows";
    EXPECT_TRUE(Intersection(message, army).IsEmpty());
}

}  // namespace army_test
