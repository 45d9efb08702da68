#include "online/player/story/endless_data_manager.h"

#include <algorithm>
#include <climits>
#include <utility>

#include "engine/base/log.h"
#include "engine/cipher/encrypt_helper.h"
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/random/random.h"
#include "online/backend/server_time_manager.h"
#include "online/loading/loading_manager.h"
#include "online/player/assets/difficulty_manager.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/cards/hero_manager.h"
#include "sim/core/consts.h"
#include "sim/core/data_paths.h"
#include "sim/data/lookups/score_lookups.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/map_rows.h"
#include "sim/match/data_center.h"
#include "sim/math/math_util.h"

namespace {

constexpr size_t OfferedBuffs = 3;

struct EndlessDocument {
    std::string key, content;
    RECORD(EndlessDocument, key, content)
};

std::string KeyOf(const std::string& content) { return EncryptHelper::CustomHash(EncryptHelper::MD5Encrypt(content)); }

std::string DocumentOf(const EndlessSavingDao& run) {
    const std::string content = WriteJson(run);
    return WriteJson(EndlessDocument{KeyOf(content), content});
}

// Nullopt if the file is damaged or was changed by hand.
std::optional<EndlessSavingDao> ReadEndlessDocument(const std::string& text) {
    try {
        EndlessDocument document;
        ReadJson(text, document, PlainJson, "the endless run");
        if (KeyOf(document.content) != document.key) return std::nullopt;
        EndlessSavingDao run;
        ReadJson(document.content, run, "the endless run");
        return run;
    } catch (const JsonError&) {
        return std::nullopt;
    }
}

void DeleteEndlessFolder(const std::filesystem::path& file) { std::filesystem::remove_all(file.parent_path()); }

void KeepDamagedFile(const std::filesystem::path& file) {
    std::filesystem::path damaged = file;
    std::filesystem::rename(file, damaged += ".damaged");
}

template <typename Item>
const Item& DrawOneOf(const std::vector<Item>& items) {
    return items[size_t(Random().Int(0, int(items.size())))];
}

}  // namespace

EndlessDataManager::EndlessDataManager(Scope& account)
    : _account(account),
      _tables(account.Need<Configurator>()),
      _workers(account.Need<Workers>()),
      _file(DataPaths(account.Need<Folders>().persistent).GetEndlessSavePath() / Consts::EndlessSaveFileName) {}

// Repeats a save that has failed: the disk may have room now.
EndlessDataManager::~EndlessDataManager() {
    if (IsUnsaved()) AsyncSaveDocument();
}

// Whether there is a run in memory or on the disk.
bool EndlessDataManager::HasDocument() const { return _run || std::filesystem::exists(_file); }

// Several screens may call this at the same time. The file is still read only once.
Task<> EndlessDataManager::LoadSaveAsync() {
    if (_run) co_return;
    if (!_reading || _reading->Done()) _reading = ReadRun();
    co_await *_reading;
}

Task<> EndlessDataManager::ReadRun() {
    const std::optional<std::string> text = co_await _workers.RunLong(ReadFile, _file);
    if (!text || _run) co_return;
    _run = ReadEndlessDocument(*text);
    if (_run) co_return;
    LogWarning("无尽模式存档损坏");
    co_await _workers.RunLong(KeepDamagedFile, _file);
    _run = NewRun();
}

Task<> EndlessDataManager::Init() {
    co_await LoadSaveAsync();
    if (!_run) _run = NewRun();
}

Task<> EndlessDataManager::AsyncSaveDocument() {
    if (!_run) co_return;
    const int save = ++_saveCount;
    co_await _workers.RunLong(WriteFile, _file, DocumentOf(*_run), FileAccess::Usual);
    _newestSaved = save;
}

Task<> EndlessDataManager::DeleteSave() {
    _run.reset();
    co_await _workers.RunLong(DeleteEndlessFolder, _file);
}

const EndlessConfig* EndlessDataManager::GetEndlessConfigByLevel(int level) const {
    const std::vector<EndlessConfig>& rows = _tables.Get<EndlessConfig>().Rows();
    return rows.empty() ? nullptr : &rows[size_t(std::clamp(level, 0, int(rows.size()) - 1))];
}

const std::vector<EndlessMallSelection>& EndlessDataManager::GetBuffSelections() {
    EndlessSavingDao& run = _run.value();
    if (run.BuffSelections.empty()) {
        run.BuffSelections = RandomBuffSelection();
        AsyncSaveDocument();
    }
    return run.BuffSelections;
}

std::vector<EndlessMallSelection> EndlessDataManager::RandomBuffSelection() const {
    std::vector<const EndlessBuffConfig*> eligible;
    for (const EndlessBuffConfig& buff : _tables.Get<EndlessBuffConfig>()) {
        const auto bought = std::ranges::count(_run->ActiveBuffs, buff.id, &EndlessBuffDao::Id);
        if (_run->CurrentLevel >= buff.level && (buff.max_count < 0 || bought < buff.max_count))
            eligible.push_back(&buff);
    }
    Random random;
    const auto drawn = MathUtil::WeightedRandomSelectNoDuplicate(
        eligible, OfferedBuffs, [](const EndlessBuffConfig* buff) { return buff->weight; },
        [&] { return random.Int(0, INT_MAX); });

    std::vector<EndlessMallSelection> offers;
    for (const EndlessBuffConfig* buff : drawn) offers.push_back({{buff->id, DrawUnitFor(*buff)}});
    return offers;
}

// If the buff adds a unit, draws one that the run's hero can use.
std::string EndlessDataManager::DrawUnitFor(const EndlessBuffConfig& buff) const {
    const bool addsUnit = std::ranges::any_of(buff.buffs, [this](int id) {
        const GameBuffConfig* row = _tables.Get<GameBuffConfig>().At(id);
        return row && row->type == GameBuffType::ADD_FIGHT_UNIT;
    });
    if (!addsUnit) return "";
    std::vector<std::string> units = _account.Need<HeroManager>().GetHeroAvailableBattleUnitList(_run->HeroId);
    std::erase_if(units, [this](const std::string& unit) {
        return _tables.Get<DefenceTowerConfig>().Find(unit) &&
               std::ranges::count(_run->ActiveBuffs, unit, &EndlessBuffDao::Traget) > 0;
    });
    return units.empty() ? "" : DrawOneOf(units);
}

Task<bool> EndlessDataManager::BuyBuff(size_t selection) {
    EndlessMallSelection& offer = _run.value().BuffSelections.at(selection);
    const EndlessBuffConfig* buff = _tables.Get<EndlessBuffConfig>().At(offer.BuffData.Id);
    if (!buff || offer.Bought || _run->MoneyCount < buff->price) co_return false;
    _run->MoneyCount -= buff->price;
    _run->ActiveBuffs.push_back(offer.BuffData);
    offer.Bought = true;
    OnBuffChanged.Raise(*_run);
    co_await AsyncSaveDocument();
    co_return true;
}

Task<> EndlessDataManager::OnFinishLevel(FinishedEndlessLevel level) {
    EndlessSavingDao& run = _run.value();
    if (run.CreditedLevelStartTime != level.startTime) {
        run.CreditedLevelStartTime = level.startTime;
        run.LastKillCount = run.KillCount;
        AddLevel(run, level);
        ++run.CurrentLevel;
        run.MoneyCount += level.money;
        run.BuffSelections.clear();
    }
    co_await AsyncSaveDocument();  // Saves even if the level was already credited: its first save may have failed.
}

Task<> EndlessDataManager::LoadEndlessLevel() {
    co_await Init();
    co_await AsyncSaveDocument();
    // Deletes a town left over from the last level. Otherwise, it would be continued.
    if (auto* runs = _account.Find<DataCenter>()) co_await runs->DeleteGameSaveDocument(GameSavePathType::Endless);
    const EndlessConfig* level = GetEndlessConfigByLevel(_run->CurrentLevel);
    const MapConfig* map =
        level && !level->map_list.empty() ? _tables.Get<MapConfig>().At(DrawOneOf(level->map_list)) : nullptr;
    if (!map || map->generators.empty()) throw AbsentError("a map for the endless run");
    Random random;
    const std::vector<int> buffs = RandomLeaderBuffList(
        _tables, map->environment, [&] { return random.Int(0, INT_MAX); },
        _account.Need<DifficultyManager>().GetCurrentMaxDifficulty());

    auto& loading = _account.Need<LoadingManager>();
    loading.SetSceneGameData({
        .MapType = GameMapType::EndlessMap,
        .SavePathType = GameSavePathType::Endless,
        .MapId = map->id,
        .TypedMapId = 0,
        .DifficultyLevel = _run->CurrentLevel,
        .GeneratorIndex = DrawOneOf(map->generators),
        .RandomBuffList = buffs,
    });
    loading.LoadGameScene(GameSavePathType::Endless, LoadSceneArg{buffs});
}

EndlessSavingDao EndlessDataManager::NewRun() const {
    EndlessSavingDao run;
    run.GameStartTime = _account.Need<ServerTimeManager>().GetCurrentTimeStamp();
    run.HeroId = _account.Need<UserRemoteDataUtils>().GetInt(UserRemoteDataUtils::Key::LAST_SELECT_HERO_ID);
    return run;
}

void AddLevel(EndlessSavingDao& run, const FinishedEndlessLevel& level) {
    run.KillCount += level.killCount;
    run.GameTime += level.gameTime;
    run.GameRealTime += level.realTime;
    MergeAchievementRecord(run.AchievementRecords, level.achievementRecords);
    MergeTaskRecord(run.TaskRecords, level.taskRecords);
}

std::vector<EndlessBuffData> BoughtBuffs(const EndlessSavingDao& run) {
    std::vector<EndlessBuffData> buffs;
    for (const EndlessBuffDao& buff : run.ActiveBuffs) buffs.push_back({buff.Id, buff.Traget});
    return buffs;
}

void MergeAchievementRecord(std::vector<AchievementRecord>& stored, const std::vector<AchievementRecord>& added) {
    for (const AchievementRecord& record : added) {
        const auto known = std::ranges::find_if(
            stored, [&](const AchievementRecord& one) { return one.Key == record.Key && one.Target == record.Target; });
        if (known == stored.end())
            stored.push_back(record);
        else
            known->Count += record.Count;
    }
}

void MergeTaskRecord(std::vector<TaskRecord>& stored, const std::vector<TaskRecord>& added) {
    for (const TaskRecord& record : added) {
        const auto known = std::ranges::find(stored, record.Key, &TaskRecord::Key);
        if (known == stored.end())
            stored.push_back(record);
        else
            known->Count += record.Count;
    }
}
