#include "view/battle/large_enemies/large_enemies.h"

#include <gmock/gmock.h>

#include <cstring>

#include "engine/template/templates.h"
#include "engine/ui/core/canvas_group.h"
#include "sim/building/building_events.h"
#include "sim/ecs/base/battle_cues.h"
#include "sim/match/match_view.h"
#include "sim/units/enemies/mono_enemies.h"
#include "sim/units/enemies/mono_enemy_variants.h"
#include "sim/units/enemies/wave_alerts.h"
#include "view/battle/large_enemies/boss_show_time_view.h"
#include "view/effects/animator_helper.h"
#include "view/sound/heard_sounds.h"
#include "view/test_town_scene.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/camera/camera_holder.h"
#include "view/ui/widgets/hints/message_text.h"
#include "view/ui/widgets/hints/message_view.h"

namespace large_enemies_test {

struct Giants : TestTownScene {
    Giants() { Seconds(1); }

    // The offset from the headquarters is in tiles.
    MonoEnemyBase& Spawn(std::string_view key, Vector2d offset) {
        const MonoEnemyConfig& config = *app.Need<Configurator>().Get<MonoEnemyConfig>().Find(key);
        const TileIndex home = buildings.GetHeadquarter(Everybody)->index;
        return *match.Need<MonoEnemies>().Spawn(config, {.Position = Standing(Vector2d(home.x, home.y) + offset)});
    }
    Ref<LargeEnemy> Shown(const MonoEnemyBase& enemy) { return Scene().Need<LargeEnemies>().Find(enemy.Body()); }
    // How strongly a flash covers the model: from 0 to 1.
    float FlashOf(const std::string& model) {
        const Mesh& mesh = app.Need<Models>().Get(model).parts.back().mesh;
        DrawList list;
        Scene().Need<EventBus>().Dispatch<ON_DRAW>(list);
        BatchList batches;
        batches.Build(list, Pass::Opaque, Matrix4::Orthographic(2000, 2000, -2000, 2000));
        Color cover = {0, 0, 0, 0};
        for (const Batch& batch : batches.Batches()) {
            for (const BatchInput& input : batches.Inputs(batch)) {
                if (batch.mesh == &mesh && input.name == "_Tint")
                    std::memcpy(&cover, &batches.Data()[input.offset], sizeof cover);
            }
        }
        return cover.a;
    }
    bool HasBar() { return bool(app.Need<Scenes>().Find("boss_health_bar")); }
};

TEST(LargeEnemies, ABossWalksStrikesAndDiesAndLeavesNothingBehind) {
    Giants field;
    MonoEnemyBase& boss = field.Spawn("old_undertow", {6, 0});
    field.Frame();
    const Ref<LargeEnemy> shown = field.Shown(boss);
    ASSERT_TRUE(shown);
    EXPECT_EQ(field.Count("boss_old_undertow"), 1);
    EXPECT_EQ(shown->ClipName(), "walk");
    field.Seconds(0.5);
    for (int frame = 0; frame < 20; ++frame) {
        const Vector3 before = shown->GetObject().Position();
        field.Frame({}, 0.02);
        EXPECT_NE(shown->GetObject().Position(), before);
    }
    while (boss.State() != BossStateType::Attacking) field.Frame();
    field.Frame();
    EXPECT_EQ(shown->ClipName(), "attack");

    EXPECT_FALSE(field.HasBar());
    boss.SetHealth(1);
    field.Seconds(0.2);
    EXPECT_TRUE(field.HasBar());
    boss.SetHealth(0);
    field.Seconds(0.5);
    EXPECT_EQ(shown->ClipName(), "die");
    EXPECT_THAT(HeardSounds(field.app), testing::Contains("sfx_giant_death_0"));
    field.Seconds(4);
    EXPECT_FALSE(shown);
    EXPECT_FALSE(field.HasBar());
    EXPECT_EQ(field.Count("boss_old_undertow"), 0);
}

TEST(LargeEnemies, BossesAndBrutesFallWithACrash) {
    for (const auto& [key, crashes] : {std::pair("old_undertow", true), {"bog_brute", true}, {"salt_witch", false}}) {
        Giants field;
        Owner listener;
        std::vector<std::string> sounds;
        field.Scene().Need<EventBus>().Listen<PLAY_SOUND>(
            listener, [&](const PlaySoundArg& sound) { sounds.emplace_back(sound.key); });
        MonoEnemyBase& enemy = field.Spawn(key, {6, 0});
        enemy.SetHealth(0);
        while (enemy.State() != BossStateType::Dying) field.Frame();
        field.Frame();
        EXPECT_EQ(std::ranges::count(sounds, "sfx_enemy_frost_bomb_attack_0"), crashes) << key;
    }
}

TEST(LargeEnemies, UnderConstantFireOneFlashesLessThanThreeTimesASecondAtAnySpeed) {
    for (const int speed : {1, 3}) {
        Giants field;
        MonoEnemyBase& brute = field.Spawn("bog_brute", {12, 0});
        field.Scene().Need<MatchView>().SetTimeScale(speed);
        constexpr int Seconds = 4, FramesASecond = 50;
        int flashes = 0;
        float last = 0;
        for (int frame = 0; frame < Seconds * FramesASecond; ++frame) {
            brute.SetHealth(brute.MaxHealth() - frame);
            field.Frame({}, 1.0 / FramesASecond);
            const float now = field.FlashOf("enemy_bog_brute");
            flashes += now > last;
            last = now;
        }
        EXPECT_GE(flashes, 2 * Seconds) << "at speed " << speed;
        EXPECT_LE(flashes, 3 * Seconds) << "at speed " << speed;
    }
}

TEST(LargeEnemies, TwentyTicksInAFrameBringItToItsPlaceAndEndWhoHasDied) {
    Giants field;
    MonoEnemyBase &walking = field.Spawn("salt_witch", {12, 0}), &dying = field.Spawn("bog_brute", {-12, 0});
    field.Seconds(0.5);
    const Ref<LargeEnemy> brute = field.Shown(dying);
    dying.SetHealth(0);
    for (int tick = 0; tick < 20; ++tick) field.match.Update(0.1);
    field.Frame();
    field.Frame();
    EXPECT_FALSE(brute);
    EXPECT_EQ(field.Count("enemy_bog_brute"), 0);
    EXPECT_LT(Distance(field.Shown(walking)->GetObject().Position(), walking.CurrentPosition().ToVector3()), 0.05f);
}

TEST(LargeEnemies, AClipTakesAwayNoneButItsOwn) {
    Giants field;
    MonoEnemyBase &leaving = field.Spawn("salt_witch", {12, 0}), &staying = field.Spawn("bog_brute", {-12, 0});
    field.Frame();
    field.Shown(leaving)->GetObject().Get<AnimatorHelper>()->OnClipEvent({0, "Destroy", ""});
    field.Seconds(0.5);
    EXPECT_FALSE(field.Shown(leaving));
    EXPECT_EQ(field.Count("enemy_salt_witch"), 0);
    EXPECT_TRUE(field.Shown(staying));
}

TEST(LargeEnemies, AfterALoadInMidFightEachStandsWhereItIs) {
    Giants field;
    const MonoEnemyBase& boss = field.Spawn("lamp_eater", {7, 0});
    while (boss.State() != BossStateType::Attacking) field.Frame();

    TestMatchScene loaded({.setup = {.seed = 1}, .save = field.match.Save()});
    const auto& enemies = loaded.GetMatch().Need<MonoEnemies>().All();
    ASSERT_EQ(enemies.size(), 1u);
    const Ref<LargeEnemy> shown = loaded.Scene().Need<LargeEnemies>().Find(enemies[0]->Body());
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->GetObject().Position(), boss.CurrentPosition().ToVector3());
    EXPECT_EQ(shown->ClipName(), enemies[0]->Pose().clip);
    EXPECT_EQ(CountShown(loaded, "boss_lamp_eater"), 1u);
}

TEST(LargeEnemies, TheLineBetweenTwoBossesIsSeenForAMoment) {
    Giants field;
    field.Scene().Need<EventBus>().Ask<SHOW_BOSS_SKILL_LINE>({{100, 2, 100}, {105, 2, 100}});
    field.Frame();
    EXPECT_TRUE(field.app.Need<Scenes>().Find("boss_skill_line"));
    field.Seconds(2);
    EXPECT_FALSE(field.app.Need<Scenes>().Find("boss_skill_line"));
}

TEST(BossEntrance, TheViewGoesToEachAndReturnsToThePlayer) {
    Giants field;
    auto& camera = field.Scene().Need<CameraHolder>();
    const Vector3 home = camera.GetObject().Position();
    const float distance = camera.CameraDistance();
    const CanvasGroup& interface = CanvasGroup::Of(CanvasUtil::GameCanvas(field.Scene())->GetObject());
    const MonoEnemyBase& first = field.Spawn("old_undertow", {9, 0});
    const MonoEnemyBase& second = field.Spawn("lamp_eater", {-9, 0});
    field.Spawn("old_undertow", {0, -9});
    field.Seconds(1);
    EXPECT_LT(Distance(camera.GetObject().Position(), first.CurrentPosition().ToVector3()), 1);
    EXPECT_TRUE(camera.LockMoving.Locked());
    EXPECT_TRUE(field.match.Need<GameTimer>().IsPause());
    EXPECT_EQ(interface.alpha, 0);
    EXPECT_NE(camera.CameraDistance(), distance);
    field.Seconds(3);
    EXPECT_LT(Distance(camera.GetObject().Position(), second.CurrentPosition().ToVector3()), 1);

    field.Seconds(4);
    EXPECT_EQ(camera.GetObject().Position(), home);
    EXPECT_EQ(camera.CameraDistance(), distance);
    EXPECT_FALSE(camera.LockMoving.Locked() || camera.LockRotation.Locked() || camera.LockCameraDistance.Locked());
    EXPECT_FALSE(field.match.Need<GameTimer>().IsPause());
    EXPECT_EQ(interface.alpha, 1);
}

TEST(BossEntrance, TheViewStaysWhileAFingerDragsSomething) {
    Giants field;
    auto& camera = field.Scene().Need<CameraHolder>();
    const Vector3 home = camera.GetObject().Position();
    field.Touch(0, TouchPhase::Began, {300, 300});
    const MonoEnemyBase& boss = field.Spawn("old_undertow", {9, 0});
    field.Seconds(1);
    EXPECT_EQ(camera.GetObject().Position(), home);
    field.Touch(0, TouchPhase::Ended, {300, 300});
    field.Seconds(1);
    EXPECT_LT(Distance(camera.GetObject().Position(), boss.CurrentPosition().ToVector3()), 1);
    const CanvasGroup& interface = CanvasGroup::Of(CanvasUtil::GameCanvas(field.Scene())->GetObject());
    while (camera.LockMoving.Locked()) {
        EXPECT_FALSE(interface.interactable) << "a drag that begins now would end in another view";
        field.Frame();
    }
    EXPECT_TRUE(interface.interactable);
}

TEST(BossEntrance, APressOnWhatFadesDoesNothing) {
    Giants field;
    const CanvasGroup& interface = CanvasGroup::Of(CanvasUtil::GameCanvas(field.Scene())->GetObject());
    field.Spawn("old_undertow", {9, 0});
    while (interface.alpha == 1) field.Frame();
    field.Tap("settings_btn");
    field.Seconds(5);
    EXPECT_FALSE(field.app.Need<Scenes>().Find("internal_settings_panel"));
    EXPECT_EQ(interface.alpha, 1);
    field.Tap("settings_btn");
    EXPECT_TRUE(field.app.Need<Scenes>().Find("internal_settings_panel"));
}

TEST(BossEntrance, IsNotForOneThatHasDiedOrAfterTheEnd) {
    Giants field;
    auto& camera = field.Scene().Need<CameraHolder>();
    field.Touch(0, TouchPhase::Began, {300, 300});
    MonoEnemyBase& boss = field.Spawn("old_undertow", {9, 0});
    field.Seconds(1);
    boss.SetHealth(0);
    field.Seconds(5);
    field.Touch(0, TouchPhase::Ended, {300, 300});
    field.Seconds(1);
    EXPECT_FALSE(camera.LockMoving.Locked());

    GameOverArg lost;
    field.match.Need<EventBus>().Dispatch<SET_GAME_OVER>(lost);
    field.Spawn("lamp_eater", {9, 0});
    field.Seconds(1);
    EXPECT_FALSE(camera.LockMoving.Locked()) << "it would take the view from the fallen hall, and hide the result";
}

TEST(BossEntrance, IsForTheNextOfAKindWhenTheFirstHasDied) {
    Giants field;
    field.Touch(0, TouchPhase::Began, {300, 300});
    MonoEnemyBase& first = field.Spawn("old_undertow", {9, 0});
    field.Seconds(0.2);
    first.SetHealth(0);
    field.Seconds(2);
    const MonoEnemyBase& second = field.Spawn("old_undertow", {-9, 0});
    field.Seconds(1.2);
    field.Touch(0, TouchPhase::Ended, {300, 300});
    field.Seconds(1);
    const Vector3 view = field.Scene().Need<CameraHolder>().GetObject().Position();
    EXPECT_LT(Distance(view, second.CurrentPosition().ToVector3()), 1);
}

TEST(BossEntrance, LeavesTimeToReadWhatWasToldBefore) {
    Giants field;
    field.Spawn("old_undertow", {9, 0});
    MessageView::ShowMessage(field.app, "news");
    const auto& camera = field.Scene().Need<CameraHolder>();
    while (!camera.LockMoving.Locked()) field.Frame();
    while (camera.LockMoving.Locked()) field.Frame();
    field.Seconds(3);
    const Ref<MessageText> message = field.app.Need<Scenes>().Find<MessageText>();
    EXPECT_TRUE(message && message->Text->Text() == "news");
}

TEST(BossEntrance, LeavesThePlayersSpeedAsItWas) {
    Giants field;
    GameTimer& timer = field.match.Need<GameTimer>();
    timer.SetTimeScale(3);
    field.Spawn("old_undertow", {9, 0});
    const auto& camera = field.Scene().Need<CameraHolder>();
    while (!camera.LockMoving.Locked()) field.Frame();
    while (camera.LockMoving.Locked()) field.Frame();
    field.Frame();
    EXPECT_EQ(timer.TimeScale(), 3);
}

TEST(BossShowTimeView, NamesTheBossForAMoment) {
    Giants field;
    Object& canvas = CanvasUtil::GameCanvas(field.Scene())->GetObject();
    const auto view = field.app.Need<Templates>().Instantiate("boss_show_time", canvas)->Get<BossShowTimeView>();
    view->Show("lamp_eater", 1);
    field.Seconds(0.5);
    EXPECT_EQ(view->BossAlertText->Key(), "boss_alert_lamp_eater");
    EXPECT_EQ(view->GetObject().Get<CanvasGroup>()->alpha, 1);
    field.Seconds(1);
    EXPECT_FALSE(view);
}

TEST(Ringer, RunsToTheTownRingsItsBellAndVanishes) {
    Giants field;
    const TileIndex home = field.buildings.GetHeadquarter(Everybody)->index;
    field.Scene().Need<EventBus>().Ask<SPAWN_RINGER>({home + TileIndex{7, 0}});
    field.Seconds(3);
    EXPECT_EQ(field.Count("enemy_ringer"), 1);
    EXPECT_THAT(HeardSounds(field.app), testing::Contains("sfx_ringer_bell_0"));
    EXPECT_TRUE(field.app.Need<Scenes>().Find("message_text")) << "what the bell means";
    field.Scene().Need<MatchView>().Pause();
    field.Seconds(9);
    EXPECT_EQ(field.Count("enemy_ringer"), 1) << "it keeps the match's time";
    field.Scene().Need<MatchView>().Resume();
    field.Seconds(9);
    EXPECT_EQ(field.Count("enemy_ringer"), 0);
}

}  // namespace large_enemies_test
