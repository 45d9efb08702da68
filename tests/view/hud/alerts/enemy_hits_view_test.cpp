#include "view/hud/alerts/enemy_hits_view.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/template/templates.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/canvas.h"
#include "sim/data/localization.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/map/map_grid.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "view/hud/alerts/enemy_attack_hint_icon.h"
#include "view/hud/status/ui_guide_task_item.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/widgets/followers/scene_follower_inside_screen.h"

namespace enemy_hits_view_test {

using testing::ElementsAre;

// No waves come, so the view gets only the enemies that the test reports.
class EnemyHints : public testing::Test {
protected:
    EnemyHints() {
        town.Seconds(6);  // The hall has to clear the fog around it first.
        town.Scene().Need<MatchView>().Pause();
        town.Scene().Need<CameraHolder>().SetCameraDistance(100);
        west = EdgeTowards({-1, 0});
        east = EdgeTowards({1, 0});
    }

    // The last open tile in this direction from the hall.
    TileIndex EdgeTowards(TileIndex step) const {
        TileIndex tile = hall;
        while (town.match.Need<MapGrid>().IsTileUnlocked(tile + step)) tile = tile + step;
        return tile;
    }
    void Report(std::initializer_list<TileIndex> places, bool generated) {
        std::vector<EnemyHintArg> hints;
        for (const TileIndex place : places) hints.push_back({place, Standing(place + TileIndex{30, 0})});
        view.SetPositionList(hints, generated);
    }
    std::vector<Ref<EnemyAttackHintIcon>> Icons() {
        town.Seconds(0.3);
        return view.GetObject().GetAllWithin<EnemyAttackHintIcon>();
    }
    std::vector<float> Sizes() {
        std::vector<float> sizes;
        for (const auto& icon : Icons()) sizes.push_back(icon->rotateHolder->LocalScale().x);
        return sizes;
    }

    // At difficulty level 0, the match would have too few waves.
    TestTownScene town{{.seed = 1, .difficultyLevel = 1, .lesson = {.enemiesCome = false}}};
    const TileIndex hall = town.buildings.GetHeadquarter(Everybody)->index;
    TileIndex west, east;
    EnemyHitsView& view = *town.app.Need<Scenes>().Find<EnemyHitsView>();
};

TEST_F(EnemyHints, HangBesideTheButtonsOnAllScreens) {
    for (const int group : {0, 1, 2}) town.match.Need<SoldierGroups>().AddSoldierGroup(group, group, 0);
    Object& sign = *town.app.Need<Templates>().Instantiate("enemyAttackHints", view.GetObject());
    UISceneFollower& follower = *sign.Get<UISceneFollower>();
    follower.hide = false;
    follower.followConstantPos = true;
    const Vector3 middle = town.Scene().Need<CameraHolder>().GetObject().Position();
    std::set<std::string> hidden;
    for (const auto& [width, height] : {std::pair(1280, 720), {1920, 1080}, {2400, 1080}, {1024, 768}}) {
        town.screen.Resize(width, height);
        town.Seconds(1);
        for (float angle = 0; angle < 6.28f; angle += 0.04f) {
            follower.constantPos = middle + Vector3{std::cos(angle), 0, std::sin(angle)} * 90;
            town.Frame();
            const Rect place = RectTransform::Of(sign).WorldRect();
            const Vector2 screen = {float(width), float(height)},
                          light = sign.Get<EnemyAttackHintIcon>()->light->WorldRect().Center();
            EXPECT_GT(Distance(light, screen / 2), Distance(place.Center(), screen / 2)) << "not on what lies there";
            const RectTransform& arrow = *sign.FindWithin("arrow")->Get<RectTransform>();
            const Vector2 tip = arrow.ToScreen({0, arrow.GetRect().Max().y});
            const Vector3 seen = town.Scene().Get<CameraUtil>().WorldToScreenPoint(follower.constantPos);
            const Vector2 margin = place.Size() * 1.2f;
            const bool isInView = seen.z > 0 && Rect::Between({}, screen).Contains({seen.x, seen.y});
            EXPECT_TRUE(isInView || !Rect::Between(margin, screen - margin).Contains(place.Center()))
                << "inside the town at " << width << " " << angle;
            for (const Ref<Button>& button : Canvas::RootOf(sign)->GetObject().GetAllWithin<Button>()) {
                if (&button->GetObject() == &sign) continue;
                const bool isShown = button->GetObject().IsActive() && button->GetRectTransform().State().opacity > 0;
                const Rect taken = button->GetRectTransform().WorldRect();
                if (isShown && (!Intersection(place, taken).IsEmpty() || taken.Contains(tip)))
                    hidden.insert(fmt::format("{} at {}x{}", button->GetObject().name, width, height));
            }
        }
    }
    EXPECT_THAT(hidden, testing::IsEmpty());
}

TEST_F(EnemyHints, SayNothingBelowTheHudOrBeyondTheScreen) {
    Object& sign = *town.app.Need<Templates>().Instantiate("enemyAttackHints", view.GetObject());
    const EnemyAttackHintIcon& icon = *sign.Get<EnemyAttackHintIcon>();
    UISceneFollower& follower = *sign.Get<UISceneFollower>();
    follower.hide = false;
    follower.followConstantPos = true;
    const Vector3 middle = town.Scene().Need<CameraHolder>().GetObject().Position();
    town.Scene().Need<CameraHolder>().SetCameraDistance(20);
    const auto goal = town.app.Need<Scenes>().Find<UIGuideTaskItem>();
    goal->text->SetText("Send enemies back into the fog: 25 of 50");
    goal->GetObject().SetActive(true);
    int spoken = 0;
    for (const auto& [width, height] : {std::pair(1280, 720), {1024, 768}}) {
        town.screen.Resize(width, height);
        town.Seconds(1);
        for (float angle = 0; angle < 6.28f; angle += 0.05f) {
            follower.constantPos = middle + Vector3{std::cos(angle), 0, std::sin(angle)} * 9.5f;
            town.Seconds(0.3);
            if (icon.text->GetColor().a == 0) continue;
            ++spoken;
            Rect words = icon.text->GetRectTransform().WorldRect();
            const float length = words.width * icon.text->PreferredWidth() / icon.text->GetRectTransform().Size().x;
            words = {words.Center().x - length / 2, words.y, length, words.height};
            EXPECT_FALSE(view.GetObject().Get<ScreenObstacles>()->Cover(words)) << width << " " << angle;
            EXPECT_TRUE(words.x > -1 && words.Max().x < float(width) + 1) << width << " " << angle;
        }
    }
    EXPECT_GT(spoken, 200);
}

TEST_F(EnemyHints, AreNotMeantForABuildingThatStandsThere) {
    MapGrid& map = town.match.Need<MapGrid>();
    const auto& steps = MapAlgorithms::NeighborOffsetList4;
    const auto way = std::ranges::find_if(
        steps, [&](TileIndex step) { return IsTerrainForBuilding(map.GetTerrainByIndex(EdgeTowards(step))); });
    ASSERT_NE(way, std::end(steps));
    Report({EdgeTowards(*way)}, false);
    const UISceneFollower& sign = *Icons().at(0)->GetObject().Get<UISceneFollower>();
    const auto isOverTown = [&] { return map.IsTileUnlocked({int(sign.constantPos.x), int(sign.constantPos.z)}); };
    EXPECT_TRUE(isOverTown());
    map.building[{int(sign.constantPos.x), int(sign.constantPos.z)}] = 0;
    town.Frame();
    EXPECT_FALSE(isOverTown());
}

TEST_F(EnemyHints, EachKeepsWhatItSaysWhenAnotherEnds) {
    Report({west, east}, false);
    for (int report = 0; report < 3; ++report) {
        Report({east}, true);
        Report({}, false);
    }
    const auto icons = Icons();
    ASSERT_EQ(icons.size(), 1u);
    EXPECT_EQ(icons[0]->text->Key(), "一大波敌人正在靠近！");
}

TEST_F(EnemyHints, SayNoLongerThatThoseAttackWhoAreBeaten) {
    const std::vector<EnemyHintArg> near = {{east, Standing(east)}}, far = {{east, Standing(east + TileIndex{30, 0})}};
    view.SetPositionList(near, true);
    EXPECT_EQ(Icons().back()->text->Key(), "敌人正在进攻！");
    for (int report = 0; report < 5; ++report) view.SetPositionList(far, true);
    EXPECT_EQ(Icons().back()->text->Key(), "敌人正在进攻！") << "the next may follow closely";
    for (int report = 0; report < 5; ++report) view.SetPositionList(far, true);
    EXPECT_EQ(Icons().back()->text->Key(), "一大波敌人正在靠近！");
}

TEST_F(EnemyHints, StepAsideForEachOtherAndForTheFight) {
    const auto places = {west, west + TileIndex{0, 2}, east};
    Report(places, true);
    EXPECT_THAT(Sizes(), ElementsAre(1, 0, 1));
    for (int enemy = 0; enemy < 12; ++enemy) {  // With fewer than ten enemies, the match would end the hints.
        town.match.Need<EnemySpawnerSystem>().SpawnEnemyById(
            {.Position = Standing(east), .Idle = true, .Direct = true});
    }
    Report(places, true);
    EXPECT_THAT(Sizes(), ElementsAre(1, 0, 0.3f));
}

TEST_F(EnemyHints, LeaveTheWordToTheMostUrgentOfThoseSideBySide) {
    const TileIndex beside = west + TileIndex{0, 2};
    town.Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(west), false);
    const auto said = [&] {
        std::vector<std::string> words;
        for (const auto& icon : Icons()) {
            if (icon->rotateHolder->LocalScale().x == 1) words.push_back(icon->text->Key());
        }
        return words;
    };
    Report({west}, false);
    EXPECT_THAT(said(), ElementsAre("敌人可能由此进攻"));
    Report({beside}, true);
    EXPECT_THAT(said(), ElementsAre("一大波敌人正在靠近！"));
}

TEST_F(EnemyHints, LeadThereWhileThePlaceIsOutOfSight) {
    auto& camera = town.Scene().Need<CameraHolder>();
    camera.SetCameraDistance(20);
    camera.ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(west), false);
    const auto tapTheSign = [&] {
        Report({east}, true);
        town.TapAt(Icons().at(0)->GetObject().Get<RectTransform>()->WorldRect().Center());
        town.Seconds(0.6);
    };
    const Vector3 before = camera.GetObject().Position();
    camera.LockMoving.SetLocked(true);
    tapTheSign();
    EXPECT_EQ(camera.GetObject().Position(), before) << "a lesson holds the view";
    camera.LockMoving.SetLocked(false);
    tapTheSign();
    EXPECT_LT(Distance(camera.GetObject().Position(), MapAlgorithms::GetTilePositionByTileIndex(east)), 2);
    Report({east}, true);
    EXPECT_FALSE(Icons().at(0)->touchArea->raycastTarget) << "the land below it is the player's";

    int outOfSight = 0;
    for (const TileIndex way : MapAlgorithms::NeighborOffsetList4) {
        const TileIndex beside = east + TileIndex{way.x * 8, way.y * 8};
        camera.ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(beside), false);
        Report({east}, true);
        const EnemyAttackHintIcon& icon = *Icons().at(0);
        const auto& follower = *icon.GetObject().Get<SceneFollowerInsideScreen>();
        EXPECT_EQ(icon.touchArea->raycastTarget, follower.IsAtRim());
        if (!follower.IsAtRim()) continue;
        ++outOfSight;
        const Vector3 place = town.Scene().Get<CameraUtil>().WorldToScreenPoint(follower.constantPos);
        const Vector2 towards = Vector2{place.x, place.y} - Vector2{640, 360};
        const Vector2 arrow = RectTransform::Of(*icon.rotateHolder->Child("arrow")).WorldRect().Center() -
                              RectTransform::Of(icon.GetObject()).WorldRect().Center();
        EXPECT_GT(Dot(arrow, towards), 0.95f * Length(arrow) * Length(towards));
    }
    EXPECT_GT(outOfSight, 0) << "though near";
}

// As in a siege, random places are reported while the next wave is announced.
TEST_F(EnemyHints, NeverLieOverEachOther) {
    std::vector<TileIndex> edge;
    for (const TileIndex way : {TileIndex{-1, 0}, {-1, -1}, {0, -1}, {1, -1}, {1, 0}}) {
        for (int aside = 0; aside < 8; aside += 2)
            edge.push_back(EdgeTowards(way) + TileIndex{way.y * aside, way.x * aside});
    }
    SeededRandom random(5);
    const auto anyPlace = [&] { return edge[size_t(random.Next(0, int(edge.size())))]; };
    int seen = 0, overlapping = 0;
    for (int report = 0; report < 120; ++report) {
        Report({anyPlace(), anyPlace(), anyPlace()}, true);
        Report({anyPlace()}, false);
        for (int frame = 0; frame < 15; ++frame) {
            town.Frame();
            std::vector<Rect> signs;
            for (const auto& icon : view.GetObject().GetAllWithin<EnemyAttackHintIcon>()) {
                if (icon->rotateHolder->LocalScale().x == 1)
                    signs.push_back(icon->GetObject().Get<RectTransform>()->WorldRect());
            }
            for (size_t i = 0; i < signs.size(); ++i) {
                for (size_t j = 0; j < i; ++j) overlapping += !Intersection(signs[i], signs[j]).IsEmpty();
            }
            seen += int(signs.size());
        }
    }
    EXPECT_GT(seen, 1800) << "one at least, most of the time";
    EXPECT_EQ(overlapping, 0);
}

// The enemies of one wave come while the next wave is announced a few tiles away.
TEST_F(EnemyHints, SpeakOneAtATimeWhereTheirWordsWouldMeet) {
    town.screen.Resize(1024, 768);
    const auto goal = town.app.Need<Scenes>().Find<UIGuideTaskItem>();
    goal->text->SetText("Send enemies back into the fog: 25 of 50");
    goal->GetObject().SetActive(true);
    auto& camera = town.Scene().Need<CameraHolder>();
    camera.SetCameraDistance(20);
    int urgent = 0, calm = 0;
    std::set<std::string> covered;
    for (const int apart : {4, 6, 8}) {
        for (int x = -8; x <= 8; x += 2) {
            for (int y = -8; y <= 8; y += 2) {
                const TileIndex middle = west + TileIndex{x, y}, other = west + TileIndex{0, apart};
                camera.ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(middle), false);
                Report({other}, false);
                Report({west}, true);
                std::vector<Rect> spoken, signs;
                for (const auto& icon : Icons()) {
                    if (icon->rotateHolder->LocalScale().x < 1) continue;
                    signs.push_back(icon->GetObject().Get<RectTransform>()->WorldRect());
                    if (icon->text->GetColor().a == 0) continue;
                    ++(icon->text->Key() == "一大波敌人正在靠近！" ? urgent : calm);
                    const Rect box = icon->text->GetRectTransform().WorldRect();
                    const float scale = box.width / icon->text->GetRectTransform().Size().x;
                    const float length = icon->text->PreferredWidth() * scale;
                    spoken.push_back({box.Center().x - length / 2, box.y, length, box.height});
                }
                for (const Rect& words : spoken) {
                    const auto meets = [&](const Rect& rect) { return !Intersection(words, rect).IsEmpty(); };
                    if (std::ranges::count_if(spoken, meets) > 1 || std::ranges::any_of(signs, meets))
                        covered.insert(fmt::format("{} apart, seen from {} {}", apart, x, y));
                }
            }
        }
    }
    EXPECT_THAT(covered, testing::IsEmpty());
    EXPECT_GT(calm, 50);
    EXPECT_GT(urgent, calm);
}

}  // namespace enemy_hits_view_test
