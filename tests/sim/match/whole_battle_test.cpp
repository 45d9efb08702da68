#include <gmock/gmock.h>

#include <map>
#include <memory>

#include "engine/files/folders.h"
#include "engine/record/json.h"
#include "sim/commands/random_commands.h"
#include "sim/data/account_rows.h"
#include "sim/data/map_rows.h"
#include "sim/data/progress_rows.h"
#include "sim/ecs/test_battle.h"
#include "sim/match/match_end.h"
#include "sim/match/test_room.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/entities_model.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/soldiers/soldier_model.h"
#include "support/expected_log.h"

// Short matches with the game's own units, cards and enemies, from the first level-up to the end.

namespace whole_battle_test {

constexpr int MostTicks = 1200;
constexpr TileIndex Middle = {30, 30};

// What the game's own cards may lack, and a load could grant again.
const std::vector<std::pair<std::string, std::string>> Gifts = {
    {"add_free_building", "wall,2"}, {"production_value", "food,3"}, {"production_rate", "food,0.2"},
    {"add_soldier_count", "all,1"},  {"add_soldier_count", "all,2"}, {"enemy_atk", "0.1"}};

// Two waves of every kind of enemy, each with a boss. Training is free and the town cannot fall, so that balance
// decides nothing here.
Configurator ShortWar(int firstWaveTime = 10) {
    Configurator tables;
    tables.Load(PackedDataFolder() / "Common.json");
    EnemyGenerateConfig wave = {
        .mode = "very_short", .time = firstWaveTime, .generate_count = 2, .day_list = {0, 1, 2}, .boss_count = 1};
    for (const EnemyConfig& enemy : tables.Get<EnemyConfig>()) wave.enemy_id_list.push_back(enemy.id);
    wave.enemy_count_list.assign(wave.enemy_id_list.size(), 2);
    EnemyGenerateConfig last = wave;
    last.id = 1, last.time += 25, last.force_finish_time = 40;
    tables.Set<EnemyGenerateConfig>({wave, last});
    tables.Change<DifficultySelectionConfig>([](DifficultySelectionConfig& extra) { extra.lock_difficulty = 0; });
    tables.Change<EnemyConfig>([](EnemyConfig& enemy) { enemy.health *= 10; });  // To outlast all those buffs.
    tables.Set<SoldierUpgradeLevelConfig>({{.exp = 20}});
    tables.Change<BuildingConfig>([](BuildingConfig& building) {
        building.build_duration = 1;
        if (building.building_type == BuildingTypeType::HEADQUARTER) building.health_max = 10'000'000;
    });
    std::vector<GameBuffConfig> buffs = tables.Get<GameBuffConfig>().Rows();
    for (const auto& [key, param] : Gifts) {
        buffs.push_back({.id = int(buffs.size()), .buff_key = key, .param = param});
        buffs.back().OnAfterDeserialize();
    }
    tables.Set(std::move(buffs));
    return tables;
}

// Plays it once with each of the game's bosses.
void ForEachBoss(void (*play)(const Configurator& tables)) {
    const Configurator war = ShortWar();
    for (const MonoEnemyConfig& boss : war.Get<MonoEnemyConfig>()) {
        if (!boss.IsBoss()) continue;
        SCOPED_TRACE(boss.key);
        Configurator tables = war;
        tables.Change<MapConfig>([&](MapConfig& map) { map.boss = boss.key; });
        play(tables);
    }
}

// Each player has all cards, the second at a higher level.
MatchSetup SetupFor(const Configurator& tables, int playerCount) {
    MatchSetup setup = BattleField();
    setup.predefinedSave->MapPredefineData->EnemyBornPosList = {{15, 30}, {30, 45}, {45, 30}, {30, 15}};
    setup.players.clear();
    for (int id = 1; id <= playerCount; ++id) {
        LocalPlayerInfo& player = setup.players.emplace_back(LocalPlayerInfo{.PlayerId = id});
        for (const ItemConfig& item : tables.Get<ItemConfig>()) {
            player.CardList.push_back({.ItemId = item.id, .Level = 2 * (id - 1)});
            player.dailyCardPool.push_back(item.id);
        }
    }
    setup.localPlayerId = 1;
    if (playerCount > 1) setup.mode = GameMode::Cooperation, setup.mapType = GameMapType::OnlineMap;
    return setup;
}

// The enemies set out in the fog.
void Begin(Match& match) {
    ForEachTile(BattleField::Width, [&](TileIndex tile) {
        if (MapAlgorithms::IsTwoBuildingInRange(tile, Middle, 12))
            match.Need<MapGrid>().state[tile] = TileState::Unlocked;
    });
    match.Start();
    match.Need<EventBus>().Dispatch<INIT_START_GAME>();
}

// A player

void Train(Match& match, size_t preference) {
    auto& requests = match.Need<LevelUpRequests>();
    if (requests.PayForTrainSoldier()) return;
    for (size_t place = 0; place < 6; ++place) {
        if (requests.ChooseSoldierSelection((preference + place) % 6)) return;
    }
    requests.OpenSoldierLevelUpPanel();
}

void PlaceTowers(Match& match, int turn) {
    for (const DefenceTowerDao* tower : match.Need<SoldierModel>().GetPlayerDefenceTowerDaoList()) {
        const int lot = (turn + tower->id * 7) * 11 % 49;
        const TileIndex tile = Middle + TileIndex{lot % 7 * 3 - 9, lot / 7 * 3 - 9};
        match.Need<Commands>().Send(AddBuilding{.configId = tower->building->id, .index = tile});
    }
}

// He gets every buff that the game has, one a tick, and takes every level-up that he can.
void Play(Match& match, int tick) {
    const size_t preference = size_t(tick + match.Need<MatchSetup>().localPlayerId);
    const int buffRows = int(match.Need<Configurator>().Get<GameBuffConfig>().Rows().size());
    if (tick < buffRows) match.Need<Commands>().Send(AddBuff{.buffId = buffRows - 1 - tick});
    if (tick % 5 == 0) Train(match, preference);
    if (tick % 10 != 0) return;
    match.Need<ResourceModel>().DebugAddResources(10);
    auto& requests = match.Need<LevelUpRequests>();
    if (!requests.ChooseLabSelection(preference % 3)) requests.OpenLabLevelUpPanel();
    PlaceTowers(match, tick / 10);
}

struct Allies : TestRoom {
    explicit Allies(const Configurator& tables) : TestRoom(SetupFor(tables, 2), tables) {
        for (const int player : {1, 2}) Begin(Of(player));
    }
    bool AreAlike() { return Of(1).Hash().SharedValue() == Of(2).Hash().SharedValue(); }
    bool IsOver() { return Of(1).Need<MatchEnd>().IsGameOver(); }
};

EntitiesSavingDao LivingEnemies(Match& match) { return match.Need<EventBus>().Ask<ASYNC_MEMORY_SAVE_ENEMIES_STATUS>(); }

bool HasDealtDamage(const SoldierModel& army, const auto& units) {
    return std::ranges::any_of(units, [&](const auto& unit) {
        return std::ranges::count(army.Data().damage_record_list, army.UnitOf(unit).key, &DamageRecordDao::key) > 0;
    });
}

void PlayTogether(const Configurator& tables) {
    Allies room(tables);
    bool hasSeenBoss = false;
    for (int tick = 0; tick < MostTicks && !room.IsOver(); ++tick) {
        for (const int player : {1, 2}) Play(room.Of(player), tick);
        room.Run();
        ASSERT_TRUE(room.AreAlike()) << "tick " << tick;
        for (const MonoEnemyDao& large : LivingEnemies(room.Of(1)).mono_enemy_dao_list)
            hasSeenBoss |= large.ConfigId == room.Of(1).Need<EnemyModel>().GetBossConfig()->id;
    }
    EXPECT_TRUE(hasSeenBoss);
    for (const int player : {1, 2}) {
        const auto& army = room.Of(player).Need<SoldierModel>();
        EXPECT_TRUE(room.Of(player).Need<MatchEnd>().IsGameWin());
        EXPECT_GT(army.Data().currentLevel, 10);
        EXPECT_GT(room.Of(player).Need<LevelUpModel>().CurrentLevel(), 0);
        EXPECT_TRUE(HasDealtDamage(army, army.GetSoldierGroupList()));
        EXPECT_TRUE(HasDealtDamage(army, army.GetDefenceTowerList()));
    }
}

TEST(WholeBattle, PeersWithDifferentCardsKeepOneSharedHash) { ForEachBoss(PlayTogether); }

// Resuming

struct LoneRun : TestMatch {
    explicit LoneRun(const Configurator& tables, RunSave save = {})
        : TestMatch(SetupFor(tables, 1), std::move(save), tables) {
        Begin(*this);
    }
};

using Facts = std::map<std::string, std::string>;

// What a load must not change. Where an enemy looks follows from its speed, which is not kept.
Facts FactsOf(Match& match) {
    EntitiesSavingDao enemies = LivingEnemies(match);
    for (EnemyDao& enemy : enemies.enemy_dao_list) enemy.euler_y = 0;
    Facts facts = {{"enemies", WriteJson(enemies)}};
    for (const SaveDocumentDao& document : match.Save().files[0].documents)
        facts[document.key] = *match.Need<RunSave>().GetDocumentByKey("save.json", document.key);

    const auto& buffs = match.Need<GameBuffController>();
    facts["enemy attack"] = buffs.EnemyBuff().EnemyAtkRate.ToString();
    facts["food ratio"] = buffs.GetGlobalBuffData().GetResourceProductionRatio("food").ToString();
    facts["food a day"] = std::to_string(match.Need<ResourceController>().GetResProductionSpeed("food"));
    facts["army's health"] = std::to_string(match.Need<SoldierModel>().GetSoldierTotalHealth());
    return facts;
}

void ExpectSameFacts(const Facts& found, const Facts& expected) {
    for (const auto& [name, fact] : expected) EXPECT_EQ(found.at(name), fact) << name;
}

void PlayWithLoads(const Configurator& tables) {
    auto run = std::make_unique<LoneRun>(tables);
    int loadsInLastWave = 0;
    for (int tick = 0; tick < MostTicks && !run->Need<MatchEnd>().IsGameOver(); ++tick) {
        const bool loads = tick % 47 == 46 && !LivingEnemies(*run).enemy_dao_list.empty();
        if (loads) {
            const Facts before = FactsOf(*run);
            for (int load = 0; load < 10; ++load) run = std::make_unique<LoneRun>(tables, run->Save());
            ExpectSameFacts(FactsOf(*run), before);
            ASSERT_FALSE(testing::Test::HasFailure()) << "tick " << tick;
            loadsInLastWave += run->Need<EnemyModel>().GetStartedLastWave() != nullptr;
        }
        Play(*run, tick);
        run->Run(1);
        const EnemyGenerateConfig& last = tables.Get<EnemyGenerateConfig>().Rows().back();
        const bool hasTimeLeft = run->Need<GameTimer>().CurrentTime() < last.time + last.force_finish_time;
        ASSERT_FALSE(loads && hasTimeLeft && run->Need<MatchEnd>().IsGameOver()) << "tick " << tick;
    }
    EXPECT_GT(loadsInLastWave, 0);
    EXPECT_TRUE(run->Need<MatchEnd>().IsGameWin());
    EXPECT_GE(run->Need<ResourceModel>().GetFreeBuildingCountByKey("wall"), 2);
}

TEST(WholeBattle, TenLoadsInARowChangeNothingAtAnyTimeOfAFight) { ForEachBoss(PlayWithLoads); }

template <typename Row>
std::pair<std::string_view, Configurator> Without(Configurator tables) {
    tables.Set<Row>({});
    return {Row::Table, std::move(tables)};
}

TEST(WholeBattle, ASaveThatNamesRowsWhichAreGoneStillLoads) {
    const Configurator tables = ShortWar();
    LoneRun run(tables);
    const auto isTimeToSave = [&] {
        return run.Need<EnemyModel>().GetStartedLastWave() && !LivingEnemies(run).mono_enemy_dao_list.empty();
    };
    for (int tick = 0; tick < MostTicks && !isTimeToSave(); ++tick) Play(run, tick), run.Run(1);
    const RunSave save = run.Save();

    // Other rows still name some of them, which the packer would not let pass.
    const ExpectedLog noBuff("BuffType not found"), noBody("has no row in enemy_config");
    for (const auto& [table, fewer] :
         {Without<SoldierGroupConfig>(tables), Without<SoldierConfig>(tables), Without<DefenceTowerConfig>(tables),
          Without<BuildingWeaponConfig>(tables), Without<GameBuffConfig>(tables), Without<InGameBuffConfig>(tables),
          Without<BondTagBuffConfig>(tables), Without<LeaderNameConfig>(tables), Without<LabItemConfig>(tables),
          Without<TaskConfig>(tables), Without<LevelConfig>(tables), Without<SoldierUpgradeLevelConfig>(tables),
          Without<EnemyConfig>(tables), Without<MonoEnemyConfig>(tables), Without<EnemyGenerateConfig>(tables)}) {
        SCOPED_TRACE(table);
        LoneRun resumed(fewer, save);
        resumed.Need<Commands>().Send(AddBuff());
        for (int tick = 0; tick < 40; ++tick) Play(resumed, MostTicks + tick), resumed.Run(1);
        EXPECT_GT(resumed.Need<GameTimer>().CurrentTime(), run.Need<GameTimer>().CurrentTime() + 3);
        EXPECT_EQ(LoneRun(fewer, resumed.Save()).Need<SoldierModel>().Data().currentLevel,
                  resumed.Need<SoldierModel>().Data().currentLevel);
    }
}

// Bad input

// Commands of player 2 with absurd numbers, real keys and flipped bits. That he names himself is the room's to check.
class Troublemaker {
public:
    explicit Troublemaker(const Configurator& tables) {
        for (const DefenceTowerConfig& tower : tables.Get<DefenceTowerConfig>()) _keys.push_back(tower.building_key);
        for (const SoldierGroupConfig& group : tables.Get<SoldierGroupConfig>())
            _keys.push_back(group.soldier_key_prefix);
        for (const LabItemConfig& item : tables.Get<LabItemConfig>()) _keys.push_back(item.key);
    }

    std::vector<SyncCommand> Frame() {
        std::vector<SyncCommand> frame;
        Add<AddSoldierGroup, SetSoldierTarget, UpgradeSoldierGroup, UnlockDefenceTower, UpgradeDefenceTower,
            AddHeroBuff, UnlockLab, OpenLabSelectionPanel, TakeResourcesCard, TakeBuildingCountCard,
            UseLabLevelUpContent, ClickMilitaryButton, PayForTrainSoldier, UseSoldierLevelUpContent>(frame);
        return frame;
    }

private:
    size_t Below(size_t limit) { return _random.Source()() % limit; }

    template <typename... Command>
    void Add(std::vector<SyncCommand>& frame) {
        (AddOne(Command(), frame), ...);
    }

    template <typename Command>
    void AddOne(Command command, std::vector<SyncCommand>& frame) {
        if (Below(4) != 0) return;
        _random.Fill(command);
        command.playerId = 2;
        if (Below(2) == 0) {
            if constexpr (requires { command.key; }) command.key = _keys[Below(_keys.size())];
            if constexpr (requires { command.target; }) command.target = _keys[Below(_keys.size())];
            if constexpr (requires { command.soldierId; }) command.soldierId = int(Below(40));
        }
        std::vector<uint8_t> bytes = CommandMessage::ToBytes(command);
        if (Below(3) == 0) bytes[Below(bytes.size())] ^= uint8_t(1 << Below(8));
        const std::optional<Command> mutated = CommandMessage::FromBytes<Command>(bytes);
        if (!mutated || mutated->playerId != 1) frame.push_back({Command::Id, std::move(bytes)});
    }

    RandomFields _random{5};
    std::vector<std::string> _keys;
};

Facts BelongingsOfLocalPlayer(Match& match) {
    const auto& army = match.Need<SoldierModel>();
    Facts facts = {
        {"levels", WriteJson(match.Need<LevelUpModel>().Data())},
        {"stock", WriteJson(match.Need<ResourceModel>().Data())},
        {"trainings", std::to_string(army.Data().currentLevel) + " " + std::to_string(army.Data().sequence)}};
    for (const bool isUnlocked : match.Need<LabModel>().Data().unlocked_item_list)
        facts["research"] += "01"[isUnlocked];
    for (const SoldierGroupDao* group : army.GetPlayerSoldierGroupList()) facts["groups"] += WriteJson(*group);
    for (const SoldierDao* soldier : army.GetPlayerSoldierList()) facts["soldiers"] += WriteJson(*soldier);
    for (const DefenceTowerDao* tower : army.GetPlayerDefenceTowerDaoList()) facts["towers"] += WriteJson(*tower);
    for (const GameBuffBase& buff : match.Need<GameBuffController>().GetBuffList()) {
        if (buff.PlayerId == 1) facts["buffs"] += WriteJson(buff);
    }
    facts["army's health"] = std::to_string(army.GetSoldierTotalHealth());
    return facts;
}

TEST(WholeBattle, BadCommandsChangeNothingOfAnotherPlayerAndStopNoMatch) {
    const ExpectedLog malformed("malformed"), stranger("its sender does not play"), refused("Player 2");
    const Configurator tables = ShortWar(40);
    Allies calm(tables), troubled(tables);
    int tick = 0;
    for (; tick < 187; ++tick) {
        for (Allies* room : {&calm, &troubled}) Play(room->Of(1), tick), room->Run();
    }
    Troublemaker second(tables);
    for (; tick < 390; ++tick) calm.Run(), troubled.Run(second.Frame());
    ExpectSameFacts(BelongingsOfLocalPlayer(troubled.Of(1)), BelongingsOfLocalPlayer(calm.Of(1)));
    const auto& army = troubled.Of(1).Need<SoldierModel>();
    EXPECT_GT(army.CountGroupsAndTowers(1), 0);
    EXPECT_EQ(army.CountGroupsAndTowers(2), army.GetMaxFightUnitCount());

    for (; tick < MostTicks && !troubled.IsOver(); ++tick) {
        troubled.Run(second.Frame());
        ASSERT_TRUE(troubled.AreAlike()) << "tick " << tick;
    }
    EXPECT_TRUE(troubled.IsOver());
}

}  // namespace whole_battle_test
