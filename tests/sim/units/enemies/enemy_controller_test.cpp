#include "sim/units/enemies/enemy_controller.h"

#include <gmock/gmock.h>

#include "sim/match/in_game_events.h"
#include "sim/units/enemies/wave_battle.h"
#include "support/expected_log.h"

namespace enemy_controller_test {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<int> BossIds(const WaveBattle& battle) {
    std::vector<int> ids;
    for (const auto& boss : battle.large.All()) ids.push_back(boss->Birth().BossId);
    return ids;
}

TEST(EnemyController, StartsOneWaveATickAndIsWonWhenAllAreGone) {
    WaveBattle battle(WaveTables({StandingWave(2, 4), StandingWave(2)}));
    std::vector<int> generated;
    battle.Need<EventBus>().Listen<ON_GENERATE_ENEMY_FINISH>(battle.listener,
                                                             [&](WaveArg wave) { generated.push_back(wave.Value); });

    battle.Tick(20);
    EXPECT_THAT(battle.SmallEnemies(), IsEmpty());
    battle.Tick();
    EXPECT_EQ(battle.SmallEnemies().size(), 2u);
    EXPECT_THAT(battle.waves.Data().active_wave_list, ElementsAre(0));
    battle.Tick();
    EXPECT_THAT(battle.waves.Data().active_wave_list, ElementsAre(0, 1));

    battle.RunTo(10);
    EXPECT_EQ(battle.SmallEnemies().size(), 6u);
    EXPECT_THAT(generated, ElementsAre(1, 0));
    EXPECT_FALSE(battle.IsWon());
    battle.RemoveSmallEnemies();
    battle.Tick(3);
    EXPECT_TRUE(battle.IsWon());
    EXPECT_EQ(battle.waves.GetCurrentActiveEnemyWave(), -1);

    const auto& tracked = battle.Hear<TRACK_IN_GAME_EVENT>();
    battle.Put(WaveTables::Wall, {4, 0});
    battle.Tick();
    EXPECT_EQ(tracked.at(0).properties.wave_count, 2);
}

// Waves overlap, so a backup cannot wait until no enemy is left.
TEST(EnemyController, LetsTheRunBeBackedUpWhenOnlyStragglersAreNearTheTown) {
    WaveBattle battle(WaveTables({StandingWave(1), StandingWave(100)}));
    battle.RunTo(2);
    int backups = 0;
    battle.Need<EventBus>().Listen<ASYNC_WRITE_SAVE_BACKUP>(battle.listener, [&] { ++backups; });
    battle.RemoveSmallEnemies();
    for (int straggler = 0; straggler < 5; ++straggler) battle.Spawn(WaveTables::Dummy, {35, 30});
    const Entity besieger = battle.Spawn(WaveTables::Dummy, {35, 30}), far = battle.Spawn(WaveTables::Dummy, {57, 30});
    battle.RunTo(5);
    EXPECT_EQ(battle.waves.GetCurrentActiveEnemyWave(), -1);
    EXPECT_EQ(backups, 0);
    battle.world.Destroy(besieger);
    battle.RunTo(10);
    EXPECT_EQ(backups, 1);
    EXPECT_GT(battle.HealthOf(far), 0);
}

// With a backup from a siege, the player would lose the hall again within seconds.
TEST(EnemyController, HoldsTheBackupWhileTheHallIsBesieged) {
    for (const bool isLarge : {true, false}) {
        WaveBattle battle(WaveTables({StandingWave(1), StandingWave(100)}));
        battle.RunTo(2);
        int backups = 0;
        battle.Need<EventBus>().Listen<ASYNC_WRITE_SAVE_BACKUP>(battle.listener, [&] { ++backups; });
        battle.RemoveSmallEnemies();
        if (isLarge) {
            battle.large.Spawn(*battle.waves.GetMonoEnemyConfigByKey("ogre"), {.Position = {35, 1, 30}});
        } else {  // If these six were farther from the hall, a backup would follow after a minute.
            for (int besieger = 0; besieger < 6; ++besieger) battle.Spawn(WaveTables::Dummy, {35, 30});
            for (int far = 0; far < 60; ++far) battle.Spawn(WaveTables::Dummy, {57, 30});
        }
        battle.RunTo(70);
        EXPECT_EQ(backups, 0) << isLarge;
        for (const auto& ogre : battle.large.All()) ogre->SelfDestroy();
        battle.RemoveSmallEnemies();
        battle.RunTo(75);
        EXPECT_EQ(backups, 1) << isLarge;
    }
}

// Late waves leave no pause. If a backup waited for one, the player could lose many minutes.
TEST(EnemyController, LetsTheRunBeBackedUpAfterAMinuteWhenMostEnemiesAreFar) {
    WaveBattle battle(WaveTables({StandingWave(1), StandingWave(100)}));
    battle.RunTo(2);
    int backups = 0;
    battle.Need<EventBus>().Listen<ASYNC_WRITE_SAVE_BACKUP>(battle.listener, [&] { ++backups; });
    battle.RemoveSmallEnemies();
    for (int besieger = 0; besieger < 6; ++besieger) battle.Spawn(WaveTables::Dummy, {45, 30});
    for (int far = 0; far < 60; ++far) battle.Spawn(WaveTables::Dummy, {57, 30});
    battle.RunTo(60);
    EXPECT_EQ(backups, 0);
    battle.RunTo(65);
    EXPECT_EQ(backups, 1);
}

// A wave may never end if the town kills few enemies. So a backup is also made before a wave, if no enemy is near.
TEST(EnemyController, LetsTheRunBeBackedUpWhenAWaveSetsOutInALull) {
    WaveBattle battle(WaveTables({StandingWave(1), StandingWave(5)}));
    int backups = 0;
    battle.Need<EventBus>().Listen<ASYNC_WRITE_SAVE_BACKUP>(battle.listener, [&] { ++backups; });
    battle.RunTo(2);
    EXPECT_EQ(backups, 1);
    battle.RunTo(6);
    EXPECT_THAT(battle.waves.Data().active_wave_list, ElementsAre(0, 1));
    EXPECT_EQ(backups, 1) << "the first wave is there still";
}

TEST(EnemyController, IsNotWonBetweenTwoSequences) {
    WaveBattle battle(WaveTables({StandingWave(2, 4)}));
    battle.RunTo(2);
    battle.RemoveSmallEnemies();
    battle.Tick(5);
    EXPECT_FALSE(battle.IsWon());
}

TEST(EnemyController, SendsTheInvincibleOnceAndIsWonWhenTheTimeIsUp) {
    EnemyGenerateConfig last = StandingWave(2);
    last.end_enemy_time = 3;
    last.force_finish_time = 6;
    WaveTables tables({last});
    tables.Set<Parameters>({{.INVINCIBLE_ENEMY_ID = WaveTables::Dummy}});
    WaveBattle battle(tables);
    battle.RunTo(5);
    ASSERT_EQ(battle.SmallEnemies().size(), 2u + 4);
    EXPECT_TRUE(battle.Of<EnemyAttackComponent>(battle.SmallEnemies().back()).Invincible);

    WaveBattle resumed(tables, BattleField(), battle.Save());
    resumed.Tick(29);
    EXPECT_EQ(resumed.SmallEnemies().size(), 2u + 4);
    EXPECT_FALSE(resumed.IsWon());
    resumed.Tick();
    EXPECT_TRUE(resumed.IsWon());
}

TEST(EnemyController, SendsNobodyInPeaceAndCannotBeWonWithoutWaves) {
    BattleField peace;
    peace.lesson.enemiesCome = false;
    WaveBattle peaceful(WaveTables({StandingWave(1)}), peace);
    peaceful.RunTo(5);
    EXPECT_EQ(peaceful.waves.GetCurrentEnemyGenerateId(), -1);

    const ExpectedLog error("cannot be won");
    BattleField other;
    other.difficulty = 3;
    WaveBattle empty(WaveTables({StandingWave(1)}), other);
    empty.RunTo(5);
    EXPECT_FALSE(empty.IsWon());
    EXPECT_EQ(error.Lines().size(), 1u);
}

TEST(EnemyController, GoesOnFromEveryTickOfAWave) {
    EnemyGenerateConfig wave = StandingWave(1, 6, {0, 1, 2});
    wave.boss_count = 2;
    wave.generate_interval = Fix(0.25);
    WaveTables tables({wave});
    tables.SetBuffs({{.buff_key = "enemy_atk_next_wave", .param = "0.5"}});
    WaveBattle battle(tables);
    battle.Need<GameBuffController>().AddBuff(0, LocalPlayer, "", 0);
    for (battle.Tick(10); battle.Need<GameTimer>().CurrentTime() < Fix(2.4); battle.Tick()) {
        SCOPED_TRACE(battle.Need<GameTimer>().CurrentTime().ToString());
        WaveBattle resumed(tables, BattleField(), battle.Save());
        resumed.RunTo(4);
        EXPECT_EQ(resumed.SmallEnemies().size(), 18u);
        EXPECT_THAT(BossIds(resumed), ElementsAre(0, 1));
        EXPECT_THAT(resumed.Need<GameBuffController>().GetBuffList(), IsEmpty());
        EXPECT_FALSE(resumed.IsWon());
    }
}

TEST(EnemyController, LoadsARunWhoseRowsAreGone) {
    WaveBattle battle(WaveTables({StandingWave(1), StandingWave(2, 10)}));
    battle.large.Spawn(*battle.waves.GetMonoEnemyConfigByKey("ogre"), {.Position = {5, 1, 5}});
    battle.RunTo(3);
    WaveTables fewer({StandingWave(1)});
    fewer.Set<MonoEnemyConfig>({});
    WaveBattle resumed(fewer, BattleField(), battle.Save());
    resumed.RemoveSmallEnemies();
    resumed.Tick(3);
    EXPECT_TRUE(resumed.IsWon());
}

// Each generator releases a whole wave, so a list of thousands would stop the match.
TEST(EnemyController, TakesNoMoreGeneratorsThanItsWaveHas) {
    WaveTables tables({StandingWave(1, 6, {0, 1})});
    WaveBattle battle(tables);
    battle.RunTo(2);
    RunSave save = battle.Save();
    EntitiesSavingDao entities;
    ReadJson(*save.GetDocumentByKey("entities.json", "entities_dao"), entities, "the test");
    ASSERT_EQ(entities.enemy_generator_list.size(), 2u);
    const auto resumeWith = [&](EnemyGeneratorDao added) {
        EntitiesSavingDao changed = entities;
        changed.enemy_generator_list.push_back(added);
        save.SaveByKey("entities.json", "entities_dao", SavedText::Of(changed));
        return WaveBattle(tables, BattleField(), save).Need<EnemyController>().SpawnerCount();
    };
    EXPECT_THROW(resumeWith(entities.enemy_generator_list.front()), JsonError);
    EXPECT_EQ(resumeWith({.day_count = 2}), 2);
}

TEST(EnemyController, LetsBuffsActAfterEachWave) {
    WaveTables tables({StandingWave(1), StandingWave(100)});
    tables.SetBuffs({{.id = 0, .buff_key = "atk_rate", .param = "all,0.1"},
                     {.id = 1, .buff_key = "add_buff_every_wave", .param = "guard,0"},
                     {.id = 2, .buff_key = "level_up_every_wave", .param = "archer"}});
    WaveBattle battle(tables);
    std::vector<std::string> upgraded;
    battle.Need<EventBus>().Listen<ON_BUFF_UPGRADE_FIGHT_UNIT>(
        battle.listener, [&](const BuffUpgradeFightUnitArg& unit) { upgraded.push_back(unit.Target); });
    auto& buffs = battle.Need<GameBuffController>();
    for (const int buff : {1, 2}) buffs.AddBuff(buff);
    battle.RunTo(4);
    battle.RemoveSmallEnemies();
    battle.Tick(5);
    EXPECT_THAT(upgraded, ElementsAre("archer"));
    ASSERT_EQ(buffs.GetBuffList().size(), 3u);
    EXPECT_EQ(buffs.GetBuffList().back().Target, "guard");

    WaveBattle resumed(tables, BattleField(), battle.Save());
    resumed.Need<GameBuffController>().RemoveBuff(1);
    resumed.Tick(2);
    EXPECT_THAT(resumed.Need<GameBuffController>().GetBuffList(),
                ElementsAre(testing::Field(&GameBuffBase::BuffId, 2)));
}

}  // namespace enemy_controller_test
