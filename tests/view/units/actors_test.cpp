#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/app/scene_world.h"
#include "engine/geometry/colliders.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/units/attacker.h"
#include "view/units/hero_basic.h"

namespace actors_test {

class Actors : public testing::Test {
protected:
    // The offset from the headquarters is in tiles.
    Vector3 Place(TileIndex offset) {
        return MapAlgorithms::GetTilePositionByTileIndex(town.buildings.GetHeadquarter(0)->index + offset);
    }

    Entity AddAttacker() {
        return world.Create(Walker{.model = &town.app.Need<Models>().Get("citizen_0"), .position = Place({4, 0})},
                            Attacker{.atk_duration = 2});
    }

    Ref<HeroBasic> AddHero(TileIndex offset) {
        const Ref<Object> object = town.app.Need<Scenes>().Root().AddChild("hero");
        object->SetPosition(Place(offset));
        object->layer = town.app.Need<Layers>().Of("Hero");
        object->Add<BoxCollider>();
        auto hero = std::make_unique<HeroBasic>();
        hero->model = "labor_idle";
        hero->explaination = object->AddChild("label");
        object->Add(std::move(hero));
        return object->Get<HeroBasic>();
    }

    void Tap(TileIndex offset) {
        const Vector3 pixel = town.Scene().Get<CameraUtil>().WorldToScreenPoint(Place(offset));
        town.Touch(0, TouchPhase::Began, {pixel.x, pixel.y});
        town.Touch(0, TouchPhase::Ended, {pixel.x, pixel.y});
        town.Seconds(1.5);
    }

    TestTownScene town;
    World& world = town.Scene().Need<SceneWorld>().entities;
    AttackerSystem& attackers = town.Scene().Need<AttackerSystem>();
};

TEST_F(Actors, AWalkWaitsKeepsItsTimeAndStopsShort) {
    const Entity entity = AddAttacker();
    auto& walking = town.Scene().Need<WalkerSystem>();
    const auto walker = [&]() -> Walker& { return world.Get<Walker>(entity); };
    int finished = 0;
    const auto finish = [&] { ++finished; };

    EXPECT_FALSE(walking.WalkToPosition(walker(), {-5, 1, -5}, finish));
    walking.WalkByPath(walker(), std::vector{Place({9, 0})}, 1, finish);
    EXPECT_EQ(finished, 2) << "at once, and without a step";
    EXPECT_FALSE(walker().IsWalking());

    walking.WalkByPath(walker(), std::vector{Place({4, 0}), Place({8, 0})}, 2, finish, 1);
    town.Seconds(0.9);
    EXPECT_EQ(walker().position, Place({4, 0}));
    town.Seconds(1.1);
    EXPECT_NEAR(walker().position.x, Place({6, 0}).x, 0.2f) << "four tiles in the time of two";
    town.Seconds(1.2);
    EXPECT_EQ(finished, 3);

    walker().position = Place({2, -2});
    walker().walk_stop_distance = 1;
    walker().look_at_target = town.app.Need<Scenes>().Root().AddChild("far in the north");
    walker().look_at_target->SetPosition(Place({0, 1000}));
    EXPECT_TRUE(walking.WalkToPosition(walker(), Place({-2, -2}), finish));
    town.Seconds(8);
    EXPECT_EQ(finished, 4);
    EXPECT_NEAR(Distance(walker().position, Place({-2, -2})), 1, 0.1f);
    EXPECT_NEAR(std::remainder(walker().heading, 360.0f), 0, 1);
    EXPECT_EQ(walker().clip, "idle");
}

TEST_F(Actors, AFigureTellsOfItsClipsAndWhenItHasTurned) {
    const Entity entity = AddAttacker();
    Walker& walker = world.Get<Walker>(entity);
    std::string told;
    walker.on_ani_play_started = [&](std::string_view clip) { told += fmt::format("+{} ", clip); };
    walker.on_ani_play_finished = [&](std::string_view clip) { told += fmt::format("-{} ", clip); };
    town.Scene().Need<WalkerSystem>().LookAtIndex(walker, {}, [&] { told += "turned "; });
    town.Seconds(0.3);
    walker.Disappear(town.app.Need<FrameClock>().Time());
    town.Seconds(2);
    EXPECT_EQ(told, "+idle +disappear turned -disappear ");

    town.Scene().Need<WalkerSystem>().LookAtIndex(walker, {}, [&] { told = "turned all the same"; });
    walker.CancelAllMovement(town.app.Need<FrameClock>().Time());
    town.Seconds(1);
    EXPECT_NE(told, "turned all the same");
}

TEST_F(Actors, ABlowLandsAndEndsByTheMatchClockUnlessAnotherFollows) {
    const Entity attacker = AddAttacker();
    std::string told;
    const auto tell = [&](char what) { return [&told, what] { told += what; }; };
    attackers.SetReadyToFight(attacker, true);
    attackers.Attack(attacker, Place({9, 0}), tell('x'), tell('x'));
    town.Seconds(0.5);
    attackers.Attack(attacker, Place({4, 0}), tell('h'), tell('f'));
    EXPECT_FLOAT_EQ(world.Get<Walker>(attacker).heading, 90) << "his own spot lies in no direction";

    town.match.Need<GameTimer>().SetTimeFreeze(true);
    town.Seconds(3);
    EXPECT_EQ(told, "");
    town.match.Need<GameTimer>().SetTimeFreeze(false);
    town.Seconds(1.5);
    EXPECT_EQ(told, "h");
    EXPECT_EQ(world.Get<Walker>(attacker).ShownClip(), "attack");
    town.Seconds(1.5);
    EXPECT_EQ(told, "hf");
    EXPECT_EQ(world.Get<Walker>(attacker).ShownClip(), "battleStance");
}

TEST_F(Actors, NothingFollowsDying) {
    const Entity attacker = AddAttacker();
    world.Get<Walker>(attacker).Die(0);
    attackers.SetReadyToFight(attacker, true);
    attackers.Attack(attacker, {}, {}, {});
    town.Seconds(3);
    const Walker& walker = world.Get<Walker>(attacker);
    EXPECT_EQ(walker.ShownClip(), "die");
    EXPECT_EQ(walker.clipStart, 0);
    EXPECT_FALSE(walker.battleStance);
}

TEST_F(Actors, AHeroGoesWhereHeIsSentWhileHeIsSelected) {
    const Ref<HeroBasic> hero = AddHero({-2, -4}), other = AddHero({4, -4});
    const auto place = [&] { return hero->GetObject().Position(); };
    town.Seconds(3);
    Tap({1, -4});
    EXPECT_EQ(place(), Place({-2, -4}));
    EXPECT_EQ(hero->explaination->LocalScale(), Vector3());

    Tap({-2, -4});
    EXPECT_EQ(hero->explaination->LocalScale(), (Vector3{1, 1, 1}));
    EXPECT_FALSE(other->IsSelected());
    Tap({1, -4});
    EXPECT_EQ(place(), Place({1, -4}));
    Tap({1, -4});
    EXPECT_FALSE(hero->IsSelected());

    hero->OnSelectBtnClicked();
    Tap({1, 1});
    EXPECT_FALSE(hero->IsSelected()) << "the headquarters stand there";

    EXPECT_EQ(town.Count("labor_idle"), 2);
    hero->GetObject().Destroy();
    town.Frames(2);
    EXPECT_EQ(town.Count("labor_idle"), 1);
}

}  // namespace actors_test
