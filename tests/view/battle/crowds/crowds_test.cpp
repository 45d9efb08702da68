#include "view/battle/crowds/crowds.h"

#include <gtest/gtest.h>

#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "support/allocation_counter.h"
#include "view/map/known_land.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace crowds_test {

class Battlefield : public TestTownScene {
public:
    Battlefield() { Seconds(3); }

    // Spawns an enemy at this offset from the headquarters, in tiles. Without a pace it stands still.
    Entity Spawn(Vector2d offset, Fix pace = 0) {
        const TileIndex home = buildings.GetHeadquarter(Everybody)->index;
        return match.Need<EnemySpawnerSystem>().SpawnEnemyById(
            {.Position = Standing(Vector2d(home.x, home.y) + offset),
             .Buff = {.AttackRate = 0, .HealthRate = 1000, .MovingSpeedRate = pace},
             .Idle = pace == 0,
             .Direct = true});
    }

    World& world = match.Need<World>();
    const Crowds& crowds = Scene().Need<Crowds>();
};

TEST(Crowds, DrawsOnlyWhoIsInThePictureAndOutOfTheFog) {
    Battlefield field;
    const Entity near = field.Spawn({3, 0}), far = field.Spawn({40, 0}), hidden = field.Spawn({-3, 0});
    field.world.Get<EnemyHideComponentData>(hidden).Hidden = true;
    field.Frame({}, 0);
    EXPECT_EQ(field.Count("enemy_mudling"), 1);
    EXPECT_TRUE(field.crowds.Find(near));
    EXPECT_FALSE(field.crowds.Find(far));
}

TEST(Crowds, TheFogHidesAnEnemyThatStepsBackIntoIt) {
    Battlefield field;
    const TileIndex hall = field.buildings.GetHeadquarter(Everybody)->index;
    TileIndex fog = hall;
    while (field.Scene().Need<KnownLand>().IsShown(fog)) ++fog.x;
    field.Scene().Need<CameraHolder>().ForcedCameraFocusOn(MapAlgorithms::GetTilePositionByTileIndex(fog), false);
    const Entity enemy = field.Spawn({Fix(fog.x - hall.x - 2), 0});
    field.Frame();
    EXPECT_TRUE(field.crowds.Find(enemy));
    for (const int step : {2, 0}) {
        field.world.Get<FixedPosition>(enemy).Position.x = fog.x - step;
        field.Frame({}, 0);
        EXPECT_EQ(bool(field.crowds.Find(enemy)), step > 0);
    }
}

TEST(Crowds, AWalkerMovesInEveryFrameAlsoInAPause) {
    Battlefield field;
    const Entity enemy = field.Spawn({6, 0}, Fix(0.4));
    field.Seconds(0.8);
    const auto walk = [&] {
        float way = 0;
        for (int frame = 0; frame < 20; ++frame) {
            const Vector3 before = field.crowds.Find(enemy)->position;
            field.Frame({}, 0.02);
            const float step = Distance(before, field.crowds.Find(enemy)->position);
            EXPECT_GT(step, 0);
            way += step;
        }
        return way;
    };
    const float played = walk();
    EXPECT_EQ(field.crowds.FigureOf(enemy)->animator.animationIndex, int(UnitClip::WALK));
    field.Scene().Need<MatchView>().Pause();
    walk();
    EXPECT_LT(walk(), played / 5);
}

TEST(Crowds, AHitFlashesAndFireGoesBeforePoison) {
    Battlefield field;
    const Entity enemy = field.Spawn({4, 0});
    const auto added = [&] {
        field.Frame({}, 0);
        return field.crowds.FigureOf(enemy)->colors.add;
    };
    EXPECT_EQ(added().r, 0);
    --field.world.Get<EnemyAttackComponent>(enemy).Health;
    EXPECT_GT(added().r, 0.5f);
    field.Seconds(0.5);
    EXPECT_EQ(added().r, 0);
    field.world.Get<EnemyPoisonState>(enemy).Enabled = true;
    EXPECT_EQ(added(), (Color{0, 150, 0, 1}));
    field.world.Get<EnemyBurnState>(enemy).Enabled = true;
    EXPECT_EQ(added(), (Color{150, 0, 0, 1}));
}

TEST(Crowds, CatchingUpLeavesNoFlashAndNobodyBehind) {
    Battlefield field;
    const Entity enemy = field.Spawn({5, 0}, Fix::Half);
    field.Frame();
    --field.world.Get<EnemyAttackComponent>(enemy).Health;
    for (int tick = 0; tick < 20; ++tick) field.match.Update(0.1);
    field.Frame();
    const UnitFigure& figure = *field.crowds.FigureOf(enemy);
    EXPECT_EQ(figure.colors.add.r, 0);
    EXPECT_EQ(figure.motion.position, field.world.Get<FixedPosition>(enemy).Position.ToVector3());
}

TEST(Crowds, WhoIsThrownIntoWaterIsSeenToSink) {
    Battlefield field;
    const Entity enemy = field.Spawn({3, 0});
    const Vector3d start = field.world.Get<FixedPosition>(enemy).Position, end = start + Vector3d(2, 0, 0);
    field.match.Need<MapGrid>().terrain[TileAt(OnGround(end))] = TileType::WATER;
    field.world.Get<EnemyHitFlyComponent>(enemy) = {true,  false, field.match.Need<GameTimer>().CurrentTime(),
                                                    start, end,   1};
    field.Seconds(0.8);
    EXPECT_FALSE(field.world.Exists(enemy));
    EXPECT_EQ(field.Count("enemy_mudling"), 1);
    field.Seconds(1.5);
    EXPECT_EQ(field.Count("enemy_mudling"), 0);
}

TEST(Crowds, AfterALoadInMidFightEveryUnitIsSeenWhereItIs) {
    Battlefield field;
    field.match.Need<SoldierGroups>().AddSoldierGroup(0, 0, LocalPlayer);
    for (int i = 0; i < 8; ++i) field.Spawn({4, Fix(i - 4) / 2}, 1);
    field.Seconds(1.5);

    TestMatchScene loaded({.setup = {.seed = 1}, .save = field.match.Save()});
    int units = 0;
    MatchQuery<Entity, FixedPosition, UnitAnimation>(loaded.Scene().Need<MatchView>())
        .ForEach([&](Entity entity, const FixedPosition& place, const UnitAnimation&) {
            const FigureMotion* shown = loaded.Scene().Need<Crowds>().Find(entity);
            ASSERT_TRUE(shown);
            EXPECT_EQ(shown->position, place.Position.ToVector3());
            ++units;
        });
    EXPECT_GT(units, 8);
}

TEST(Crowds, ASteadyFrameOfASiegeAllocatesNothing) {
    Battlefield field;
    for (int i = 0; i < 200; ++i) field.Spawn({3 + Fix(i / 20) / 3, Fix(i % 20 - 10) / 3}, 1);
    field.Seconds(10);
    ASSERT_GT(field.Count("enemy_mudling"), 150);
    field.Frame();

    // A few frames may allocate when lists grow. If each tick allocated, 50 of the 150 frames would.
    int framesThatAllocate = 0;
    BuildingDao& hall = *field.buildings.GetHeadquarter(Everybody);
    for (int frame = 0; frame < 150; ++frame) {
        hall.health = hall.MaxHealth() / 2;  // Undoes the hits, because the HUD allocates a text for each lost percent.
        const AllocationCounter allocations;
        field.Frame({}, 1 / 30.0);
        framesThatAllocate += allocations.Count() > 0;
    }
    EXPECT_LT(framesThatAllocate, 30);
}

TEST(FigureMotion, TurnsTheShortWayAndNeverOvershoots) {
    FigureMotion motion = {{0, 1, 0}, 350};
    const FixedPosition ahead = {.Position = {1, 2, 6}};
    EXPECT_TRUE(motion.Follow(ahead, {0.5f, 15}));
    EXPECT_NEAR(motion.yaw, 5, 0.001f);
    motion.Follow(ahead, {1, 15});
    EXPECT_NEAR(motion.yaw, 9.46f, 0.01f);
    EXPECT_FALSE(motion.Follow(ahead, {1, 15}));
    motion.Follow({ahead.Position, true, {0, -1}}, {0, 360});
    EXPECT_NEAR(motion.yaw, 180, 0.001f);
}

TEST(FigureMotion, AWalkerWhoComesIntoThePictureFacesHisWay) {
    FigureMotion motion;
    motion.JumpTo({.Position = {0, 1, 0}, .LookAtDir = {0, 1}});
    motion.Follow({.Position = {1, 1, 0}}, {0.5f, 15});
    EXPECT_NEAR(motion.yaw, 90, 0.001f);
    motion.Follow({.Position = {1, 1, -5}}, {0.5f, 15});
    EXPECT_NEAR(motion.yaw, 105, 0.001f) << "later turns take their time";
}

TEST(MotionHelper, TellsDirections) {
    EXPECT_NEAR((MotionHelper::LookFromHelper({0, 1, 0}) * Vector3{0, 0, 1}).y, 1, 0.001f);
    EXPECT_NEAR(MotionHelper::GetAngleBetween({0, 0, 1}, {-1, 0, 0}), 270, 0.001f);
}

TEST(HurtEffectComponent, FadesAlongAQuarterSineAndNeedsADuration) {
    HurtEffectComponent hurt;
    hurt.Notice(10, 1);
    EXPECT_EQ(hurt.Progress(1, 0.5f), 1) << "first sight";
    hurt.Notice(8, 2);
    EXPECT_NEAR(hurt.StrengthAt(hurt.Progress(2.25f, 0.5f)), 0.293f, 0.001f);
    EXPECT_EQ(hurt.StrengthAt(hurt.Progress(2, 0)), 0);
    hurt.Notice(10, 3);
    hurt.Notice(9, 4);
    EXPECT_EQ(hurt.Progress(4, 0.5f), 1) << "not below the least that it had";
}

}  // namespace crowds_test
