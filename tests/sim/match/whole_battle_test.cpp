#include <gmock/gmock.h>
#include <rapidjson/document.h>

#include <map>
#include <memory>
#include <set>

#include "engine/files/files.h"
#include "engine/record/json.h"
#include "sim/commands/random_commands.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/match/match_end.h"
#include "sim/match/short_war.h"
#include "sim/match/test_room.h"
#include "sim/units/enemies/enemy_model.h"
#include "sim/units/entities_model.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/level_up_model.h"
#include "support/expected_log.h"
#include "support/source_folder.h"

namespace whole_battle_test {

using namespace ShortWar;

constexpr int MostTicks = 1200;

void ForEachBoss(void (*play)(const Configurator& tables)) {
    const Configurator war = Tables();
    for (const MonoEnemyConfig& boss : war.Get<MonoEnemyConfig>()) {
        if (!boss.IsBoss()) continue;
        SCOPED_TRACE(boss.key);
        Configurator tables = war;
        tables.Change<MapConfig>([&](MapConfig& map) { map.boss = boss.key; });
        play(tables);
    }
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
        for (const int player : {1, 2}) {
            for (const int device : {1, 2}) GiveBuff(room.Of(device), player, tick);
        }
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

struct LoneRun : TestMatch {
    explicit LoneRun(const Configurator& tables, RunSave save = {})
        : TestMatch(SetupFor(tables, 1), std::move(save), tables) {
        Begin(*this);
    }
};

using Facts = std::map<std::string, std::string>;

// The values that a load must not change.
Facts FactsOf(Match& match) {
    EntitiesSavingDao enemies = LivingEnemies(match);
    for (EnemyDao& enemy : enemies.enemy_dao_list) enemy.euler_y = 0;  // The heading is only for display.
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
        GiveBuff(*run, LocalPlayer, tick);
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

void AddFields(const rapidjson::Value& json, const std::string& path, std::set<std::string>& fields) {
    if (json.IsArray()) {
        for (const auto& element : json.GetArray()) AddFields(element, path, fields);
    } else if (json.IsObject()) {
        for (const auto& member : json.GetObject()) {
            const std::string field = path + "/" + member.name.GetString();
            fields.insert(field);
            AddFields(member.value, field, fields);
        }
    }
}

// The path of each field in a run's save, such as "save.json/building_model/building_dao_list/health".
std::set<std::string> SavedFields(const RunSave& run) {
    std::set<std::string> fields;
    for (const SaveFile& file : run.files) {
        for (const SaveDocumentDao& record : file.documents) {
            rapidjson::Document json;
            json.Parse(record.content.Get().c_str());
            AddFields(json, file.name + "/" + record.key, fields);
        }
    }
    return fields;
}

// Saves a run at a time when almost every list of its records has an entry.
void SaveOldRun(const std::filesystem::path& file, Configurator tables) {
    tables.Change<EnemyGenerateConfig>([](EnemyGenerateConfig& wave) { wave.enemy_count_list = {2}; });
    LoneRun run(tables);
    for (int tick = 0; tick < 361; ++tick) Play(run, tick), run.Run(1);
    WriteFile(file, WriteJson(run.Save()));
}

// An earlier version has saved old_run.json. If this test fails, players lose their towns or a part of them.
// OLD_RUN=1 saves the file anew. Use it to cover new fields, or if a field is gone on purpose.
TEST(WholeBattle, ARunOfAnEarlierVersionGoesOnAndLosesNothing) {
    const std::filesystem::path file = SourceFolder() / "tests/sim/match/old_run.json";
    const Configurator tables = Tables();
    if (std::getenv("OLD_RUN")) SaveOldRun(file, tables);
    RunSave old;
    ReadJson(*ReadFile(file), old, "old_run.json");
    TestMatch match({}, old, tables);
    match.Start();
    const RunSave& now = match.Save();
    std::vector<std::string> lost;
    std::ranges::set_difference(SavedFields(old), SavedFields(now), std::back_inserter(lost));
    EXPECT_THAT(lost, testing::IsEmpty())
        << "These fields have another name now, or none. Keep the old one with Named.";
    for (const SaveFile& part : now.files) {
        for (const SaveDocumentDao& record : part.documents)
            EXPECT_TRUE(old.GetDocumentByKey(part.name, record.key))
                << "LoadRun refuses old runs, because they lack " << record.key << ". ModelBasic tells what to do.";
    }
    match.Run(20);
}

TEST(WholeBattle, ASaveThatNamesRowsWhichAreGoneStillLoads) {
    const Configurator tables = Tables();
    LoneRun run(tables);
    const auto isTimeToSave = [&] {
        return run.Need<EnemyModel>().GetStartedLastWave() && !LivingEnemies(run).mono_enemy_dao_list.empty();
    };
    for (int tick = 0; tick < MostTicks && !isTimeToSave(); ++tick)
        GiveBuff(run, LocalPlayer, tick), Play(run, tick), run.Run(1);
    const RunSave save = run.Save();

    // References to removed rows cause these log lines.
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

// Makes commands of player 2, with absurd numbers, real keys and flipped bits.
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
    const Configurator tables = Tables(40);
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
