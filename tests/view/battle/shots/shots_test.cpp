#include <gtest/gtest.h>

#include <cstring>

#include "sim/data/rows/unit_rows.h"
#include "sim/ecs/enemies/enemy_spawner_system.h"
#include "sim/ecs/soldiers/soldier_behaviour_system.h"
#include "sim/ecs/weapons/weapon_motion_system.h"
#include "sim/units/soldiers/defence_towers.h"
#include "sim/units/soldiers/soldier_groups.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/battle/crowds/crowds.h"
#include "view/battle/shots/soldier_selection.h"
#include "view/battle/shots/soldier_target_effect_system.h"
#include "view/building/buildings.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/camera/camera_holder.h"

namespace shots_test {

struct Shots : testing::Test, TestTownScene {
    Vector3d Point(int x, int z) { return buildings.GetHeadquarter(Everybody)->GetBuildingPos() + Vector3d(x, 0, z); }

    // The place of the only object with this model. Empty if it is not drawn.
    std::optional<Vector3> Seen(const std::string& model) {
        DrawList list;
        Scene().Need<EventBus>().Dispatch<ON_DRAW>(list);
        BatchList batches;
        batches.Build(list, Pass::Opaque, Matrix4::Orthographic(2000, 2000, -2000, 2000));
        for (const Batch& batch : batches.Batches()) {
            if (batch.mesh != &app.Need<Models>().Get(model).parts.back().mesh) continue;
            Matrix4 place;
            std::memcpy(static_cast<void*>(&place), &batches.Data()[batches.Inputs(batch)[0].offset], sizeof place);
            return place.Point({});
        }
        return {};
    }

    int AddGroup() {
        match.Need<SoldierGroups>().AddSoldierGroup(0, 0, player);
        Seconds(0.5);
        return match.Need<SoldierModel>().GetAllSoldierList().rbegin()->first;
    }

    const int64_t player = match.Need<MatchSetup>().localPlayerId;
    SoldierBehaviourSystem& soldiers = match.Need<SoldierBehaviourSystem>();
};

TEST_F(Shots, AWeaponMovesInEveryFrameAndIsSeenAtItsEndUntilItBursts) {
    const Vector3d start = Point(-4, 3), end = Point(4, 3);
    match.Need<WeaponMotionSystem>().AddWeaponByKey("pumpkin_lv1", {start, end});
    Frame();
    Vector3 last = Seen("weapon_pumpkin").value();
    float highest = 0;
    for (Frame(); const std::optional<Vector3> at = Seen("weapon_pumpkin"); Frame()) {
        EXPECT_LT(at->x - last.x, 0.9f) << "a tick's way at once";
        EXPECT_GE(at->x, last.x);
        highest = std::max(highest, at->y);
        last = *at;
    }
    EXPECT_NEAR(highest, 4, 0.1);
    EXPECT_LT(Distance(last, end.ToVector3()), 0.9f);
    EXPECT_GT(Count("particle_lump"), 0u) << "its burst";
}

TEST_F(Shots, ATowerTurnsItsMuzzleToTheEnemy) {
    match.Need<DefenceTowers>().AddDefenceTower("arrow_tower", player);
    const Vector3d tower = Add("arrow_tower", {5, 0}, true, player).GetBuildingPos();
    const auto muzzle = [&] {
        return Scene().Need<Buildings>().SeenStartOfShot(tower.ToVector3()) - tower.ToVector3();
    };
    Seconds(0.5);
    EXPECT_GT(muzzle().z, 0.2f);

    match.Need<EnemySpawnerSystem>().SpawnEnemyById(
        {.Position = tower + Vector3d(3, 0, 0), .Idle = true, .Direct = true});
    Seconds(0.8);
    EXPECT_GT(muzzle().x, 0.2f);
    EXPECT_NEAR(muzzle().z, 0, 0.2f);
}

TEST_F(Shots, ATrapShowsABarWhileItsFuseBurns) {
    match.Need<DefenceTowers>().AddDefenceTower("powder_keg", player);
    const Vector3d keg = Add("powder_keg", {5, 0}, true, player).GetBuildingPos();
    const auto hasBar = [&] { return bool(app.Need<Scenes>().Find("fuse_bar")); };
    Seconds(0.5);
    EXPECT_FALSE(hasBar());
    match.Need<EnemySpawnerSystem>().SpawnEnemyById(
        {.Position = keg + Vector3d(1, 0, 0), .Idle = true, .Direct = true});
    Seconds(1);
    EXPECT_TRUE(hasBar());
    Seconds(4);
    EXPECT_FALSE(hasBar());
}

TEST_F(Shots, HitsOfOneFrameAreAllSeenAndShakeTheCameraEvenWithoutAnEffect) {
    Seconds(10);
    const Object& rig = Scene().Need<CameraHolder>().GetObject();
    const Vector3d view = {int(rig.Position().x), 1, int(rig.Position().z)};
    const auto& events = Scene().Need<EventBus>();
    for (int round = 1; round <= 2; ++round) {
        for (int hit = 0; hit < 3; ++hit) events.Ask<PLAY_EFFECT>({"vfx_hammer", view});
        events.Ask<PLAY_EFFECT>({"vfx_hammer", view + Vector3d(90, 0, 0)});
        Frame();
        EXPECT_EQ(Count("particle_ring"), 3u * round);
    }
    EXPECT_EQ(rig.GetWithin<CameraShake>()->Trauma(), 0);
    events.Ask<PLAY_EFFECT>({.key = "no_such_effect", .position = view, .shake = 0.3f});
    EXPECT_GT(rig.GetWithin<CameraShake>()->Trauma(), 0);
}

TEST_F(Shots, AMarkerLiesWhereASoldierIsSentUntilHeStandsThere) {
    const int soldier = AddGroup();
    Seconds(8);
    EXPECT_EQ(Count("mark_soldier_target"), 0u);
    soldiers.SetSoldierTargetById(SoldierCell::At(OnGround(Point(5, -4))), soldier);
    Seconds(0.4);
    EXPECT_EQ(Count("mark_soldier_target"), 1u);
    Seconds(8);
    EXPECT_EQ(Count("mark_soldier_target"), 0u);
}

TEST_F(Shots, PlaceholdersReplaceThoseOfTheirWidth) {
    auto& marks = Scene().Need<SoldierTargetEffectSystem>();
    const auto show = [&](const std::vector<int>& widths) {
        marks.ShowMovingPlaceHolderEffectByIndexList(std::vector<SoldierCell>(widths.size(), {9, 9}), widths,
                                                     std::vector<Color>(widths.size()));
        return Count("mark_soldier_placeholder");
    };
    EXPECT_EQ(show({1, 1, 2, 1}), 4u);
    EXPECT_EQ(show({1}), 2u);
    marks.HideAllMovingPlaceHolderEffect();
    EXPECT_EQ(show({}), 0u);
}

TEST_F(Shots, ASelectedSoldierIsTinted) {
    const int soldier = AddGroup();
    for (const bool selected : {true, false}) {
        Scene().Need<SoldierSelection>().SetSoldierSelectableById(soldier, selected);
        Frame({}, 0.013);
        const UnitFigure* figure = Scene().Need<Crowds>().FigureOf(soldiers.GetSoldierEntityById(soldier));
        ASSERT_TRUE(figure);
        EXPECT_EQ(figure->colors.lerp.a > 0, selected);
    }
}

TEST_F(Shots, ASelectionShowsOnceLastsThroughAPromotionAndEndsWithDeath) {
    const int soldier = AddGroup();
    auto& selection = Scene().Need<SoldierSelection>();
    for (const int id : {soldier, soldier, 999}) selection.SetSoldierSelectableById(id, true);
    selection.SetSoldierEmbraved(soldiers.GetSoldierEntityById(soldier), true);
    Frame();
    EXPECT_EQ(Count("particle_ring"), 1u);
    EXPECT_FALSE(selection.IsSoldierSelectedById(999));

    const auto& army = match.Need<SoldierModel>();
    soldiers.ConvertSoldierToConfig(soldier, *army.GetSoldierConfig(army.GetSoldierGroupList().back(), 1), true);
    Seconds(0.3);
    EXPECT_TRUE(selection.Of(soldier).Selected && selection.Of(soldier).Motivated);

    soldiers.SetSoldierDeadById(soldier);
    Seconds(0.5);
    EXPECT_FALSE(selection.Of(soldier).Selected || selection.Of(soldier).Motivated);
}

}  // namespace shots_test
