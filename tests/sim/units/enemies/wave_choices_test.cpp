#include "sim/units/enemies/wave_choices.h"

#include <gmock/gmock.h>

#include "sim/match/resource_exchange.h"
#include "sim/match/room/chat_messages.h"
#include "sim/match/test_room.h"
#include "sim/units/enemies/wave_alerts.h"
#include "sim/units/enemies/wave_battle.h"

namespace wave_choices_test {

using testing::ElementsAre;
using testing::Field;

// The only wave has two offers: wood in return for stronger enemies, and one that is too expensive.
WaveTables OfferTables() {
    EnemyGenerateConfig wave = StandingWave(130, 50, {0, 1});
    wave.boss_events = {0, 1};
    WaveTables tables({wave});
    tables.SetBuffs({{.buff_key = "enemy_atk_next_wave", .param = "0.5"}});
    tables.Set<BossEventConfig>({{.id = 0, .res_keys = {"wood"}, .res_counts = {30}, .buffs = {0}},
                                 {.id = 1, .res_keys = {"wood"}, .res_counts = {-9999}}});
    return tables;
}

TEST(WaveAlerts, AnnounceAWaveAndItsComing) {
    WaveBattle battle(OfferTables());
    const auto& prompts = battle.Hear<SHOW_ENEMY_PROMPT>();
    const auto& offers = battle.Hear<SHOW_BOSS_EVENT_PANEL>();
    const auto& ringers = battle.Hear<SPAWN_RINGER>();
    const auto& banners = battle.Hear<SHOW_COMMON_ALERT>();
    const auto& warnings = battle.Hear<SHOW_WARNING_ALERT>();
    const auto& music = battle.Hear<PLAY_MUSIC>();
    battle.RunTo(9);
    EXPECT_EQ(prompts.size() + offers.size(), 0u);
    battle.RunTo(89);
    EXPECT_EQ(prompts.front(), (EnemyPromptArg{"enemy_generate_alert", 120}));
    EXPECT_EQ(prompts.size(), 80u);
    EXPECT_EQ(ringers.size(), 0u);

    battle.RunTo(169);
    EXPECT_EQ(prompts.back().textKey, "enemy_attacking_alert");
    battle.RunTo(171);
    EXPECT_EQ(prompts.back().textKey, "");
    EXPECT_EQ(offers.size(), 1u);
    EXPECT_THAT(ringers, ElementsAre(Field(&RingerArg::bornCell, TileIndex{2, 30}),
                                     Field(&RingerArg::bornCell, TileIndex{30, 57})));
    EXPECT_THAT(banners, ElementsAre(Field(&HintArg::text, "第{0}波进攻！\n敌人倾巢而出！")));
    EXPECT_EQ(warnings.size(), 1u);
    EXPECT_THAT(music, ElementsAre(Field(&MusicArg::key, "bgm_game_normal"), Field(&MusicArg::key, "bgm_game_battle")));
}

TEST(WaveChoices, TheFirstAnswerToABossCountsForAll) {
    TestRoom room(GameMode::Cooperation, 2, OfferTables().Finish());
    const auto wood = [&](int player) { return room.Of(player).Need<ResourceModel>().GetResourceLeftByKey("wood"); };
    for (const int player : {1, 2}) room.Of(player).Start();
    room.Run();
    const int before[] = {wood(1), wood(2)};

    EXPECT_FALSE(room.Of(1).Need<WaveChoices>().RequestBossEvent(0, 1));
    for (const auto& [waveId, offer] : {std::pair(0, -1), {0, 2}, {1, 0}, {-1, 0}})
        room.Of(1).Need<Commands>().Send(ChooseBossEvent{.waveId = waveId, .offer = offer});
    room.Of(1).Need<Commands>().Send(SkipToBattle{});
    for (const int player : {2, 1}) EXPECT_TRUE(room.Of(player).Need<WaveChoices>().RequestBossEvent(0, 0));
    room.Run();

    EXPECT_EQ(wood(1), before[0]);
    EXPECT_EQ(wood(2), before[1] + 30);
    EXPECT_THAT(room.Of(1).Need<GameBuffController>().GetBuffList(), ElementsAre(Field(&GameBuffBase::ConfigId, 0)));
    EXPECT_FALSE(room.Of(1).Need<WaveChoices>().RequestBossEvent(0, 0));
    const ChatMessage& told = room.Of(1).Need<ChatMessages>().ChatMessageQueue().back();
    EXPECT_EQ(told.PlayerId, 2) << "whose panel was closed by it reads who was first";
    EXPECT_EQ(told.Message, "boss_event_told_0");
    EXPECT_LT(room.Of(1).Need<GameTimer>().CurrentTime(), 1);
    EXPECT_EQ(room.Of(1).Hash().SharedValue(), room.Of(2).Hash().SharedValue());
}

TEST(WaveChoices, ABossesPriceIsPromised) {
    WaveTables tables = OfferTables();
    tables.Set<BossEventConfig>({{.id = 0, .res_keys = {"wood"}, .res_counts = {-10}}});
    TestRoom room(GameMode::Cooperation, 2, tables.Finish());
    for (const int player : {1, 2}) room.Of(player).Start();
    room.Run();
    auto& stock = room.Of(1).Need<ResourceModel>();
    stock.DebugAddResource("wood", 15 - stock.GetResourceLeftByKey("wood"));
    EXPECT_TRUE(room.Of(1).Need<WaveChoices>().RequestBossEvent(0, 0));
    EXPECT_FALSE(room.Of(1).Need<ResourceExchange>().InputGiveResource(2, "wood", 10));
    room.Run();
    EXPECT_EQ(stock.GetResourceLeftByKey("wood"), 5);
}

TEST(WaveChoices, EstimateHowManyWillCome) {
    WaveTables tables = OfferTables();
    tables.SetBuffs({{.buff_key = "enemy_amount_next_wave", .param = "0.255"}});
    WaveBattle battle(std::move(tables));
    const auto& choices = battle.Need<WaveChoices>();
    const EnemyGenerateConfig& wave = *battle.Need<EnemyModel>().GetNextEnemyGenerateConfig();
    EXPECT_EQ(choices.EstimateEnemyCount(wave, -1), 100);
    EXPECT_EQ(choices.EstimateEnemyCount(wave, 0), 126);
    EXPECT_EQ(choices.EstimateEnemyCount(wave, 1), 100);
}

TEST(WaveChoices, AnEndlessRunSkipsToAWaveThatIsNear) {
    WaveTables tables({StandingWave(32), StandingWave(40)});
    tables.Change<EnemyGenerateConfig>([](EnemyGenerateConfig& wave) { wave.mode = "endless"; });
    tables.Set<EndlessConfig>({{.wave_count = 2}});
    tables.Set<Parameters>({{.SKIP_TIME_BUTTON_SHOW_TIME = 30}});
    BattleField endless;
    endless.mapType = GameMapType::EndlessMap;
    WaveBattle battle(tables, endless);
    const auto& choices = battle.Need<WaveChoices>();
    EXPECT_FALSE(choices.RequestSkipToBattle(0));
    battle.RunTo(3);
    EXPECT_TRUE(choices.RequestSkipToBattle(0));
    EXPECT_TRUE(choices.RequestSkipToBattle(0));  // A second tap must not skip a second wave.
    battle.Tick();
    EXPECT_EQ(battle.Need<GameTimer>().CurrentTime(), 32 + Fix::PointOne);
    EXPECT_EQ(battle.waves.GetCurrentEnemyGenerateId(), 0);
}

}  // namespace wave_choices_test
