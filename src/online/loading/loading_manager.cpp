/*
 * Keeps the choices for the next match in the preferences, under keys that depend on the player,
 * and turns them into a PreparedMatch. The methods that start a match do nothing while
 * MatchTransit is under way; otherwise they raise REQUEST_LOADING_SCENE once their own state is
 * set. TakeMatch then hands out the match that was prepared for a room or, without one, lets
 * PrepareMatch build it from a replay record or the stored settings. Settings must be in place
 * before that, because a PreparedMatch holds copies and does not follow later changes.
 */
#include "online/loading/loading_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/files/preferences.h"
#include "engine/object/scenes.h"
#include "engine/random/random.h"
#include "engine/record/json.h"
#include "engine/time/wall_clock.h"
#include "online/accounts/session/player_key.h"
#include "online/backend/server_time_manager.h"
#include "online/loading/match_transit.h"
#include "sim/core/consts.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/summary_controller.h"

namespace {

// The preferences see these names only through Key, so that players on one device do not share
// their settings. Changing a name would make the values already stored under it unreachable.
constexpr std::string_view MapTypeKey = "CURRENT_PLAYING_MAP_TYPE";
constexpr std::string_view SaveTypeKey = "GAME_SAVE_TYPE";
constexpr std::string_view MapIdKey = "CURRENT_PLAYING_MAP_ID";
constexpr std::string_view TypedMapIdKey = "CURRENT_PLAYING_TYPED_MAP_ID";
constexpr std::string_view GeneratorIndexKey = "CURRENT_GENERATOR_INDEX";
constexpr std::string_view DifficultyKey = "CURRENT_PLAYING_DIFFICULTY";
constexpr std::string_view DifficultyLevelKey = "CURRENT_PLAYING_DIFFICULTY_LEVEL";
constexpr std::string_view RandomBuffsKey = "CURRENT_RANDOM_BUFFS_KEY";
constexpr std::string_view SelectionCountKey = "CURRENT_DIFFICULTY_SELECTION_COUNT";
// Not a preference. `_lastMatchKey` is Key(LastMatchKey) of the player who played `_lastMatch`.
constexpr std::string_view LastMatchKey = "LAST_MATCH";

constexpr int MaxSelections = 1000;  // Limits the list if its stored count is damaged.

std::string SelectionKey(size_t index) { return fmt::format("CURRENT_DIFFICULTY_SELECTION_{}", index); }

// Each pair of difficulty and level has its own seed. The underscore between the numbers keeps
// pairs apart: difficulty 1 with level 12 ends in 1_12, and difficulty 11 with level 2 ends in
// 11_2.
std::string FreeMapSeedKey(int difficulty, int level) {
    return fmt::format("FREE_MAP_RANDOM_SEED_KEY_{}_{}", difficulty, level);
}

std::string FreeMapRerollsKey(int difficulty, int level) {
    return fmt::format("FREE_MAP_REROLL_TIMES_KEY_{}_{}", difficulty, level);
}

// Never 0, which would mean that no seed is set.
int DrawMapSeed() { return Random().Int(1, 1'000'000); }

}  // namespace

LoadingManager::LoadingManager(Scope& app)
    : _app(app), _preferences(app.Need<Preferences>()), _events(app.Need<EventBus>()) {
    // The result is not used here. The methods below look MatchTransit up with Need, so it is
    // obtained before any of them can run.
    app.Get<MatchTransit>();
    // Each event sets the flag anew, so it turns false when a scene other than GameScene is
    // reported. LoadGameScene reads it to decide on the transition.
    _events.Listen<ON_SCENE_LOADED>(*this, [this](const SceneLoadedArg& scene) {
        _isInGameScene = scene.name == MatchSceneName;
        LogTrace("IsInGameScene: {}", _isInGameScene);
    });
}

// Settings in the preferences

std::string LoadingManager::Key(std::string_view name) const { return PlayerKey(_app, name); }

// Renaming leaves nothing under the bare name, so a second call, or a call for another player,
// finds nothing more to move.
void LoadingManager::TakeOver() {
    // Levels 0 to 99 are tried for each row of DifficultyConfig. With 5 rows, that makes 500 pairs
    // and 1000 names to look up.
    constexpr int MostLevels = 100;
    const auto takeOver = [this](std::string_view name) {
        if (_preferences.HasKey(name)) _preferences.Rename(name, Key(name));
    };
    takeOver(LastConnectedRoomIdKey);
    const int difficulties = int(_app.Need<Configurator>().Get<DifficultyConfig>().Rows().size());
    for (int difficulty = 0; difficulty < difficulties; ++difficulty) {
        for (int level = 0; level < MostLevels; ++level) {
            takeOver(FreeMapSeedKey(difficulty, level));
            takeOver(FreeMapRerollsKey(difficulty, level));
        }
    }
}

void LoadingManager::SetSceneGameData(const LoadSceneGameData& gameData) {
    // The match under way reads these preferences when it is built. Changing them now could start
    // another match than the one requested.
    if (_app.Need<MatchTransit>().isUnderWay) return;
    SetCurrentMapType(gameData.MapType);
    SetGameSavePathType(gameData.SavePathType);
    SetCurrentMapId(gameData.MapId);
    SetCurrentTypedMapId(gameData.TypedMapId);
    SetGeneratorIndex(gameData.GeneratorIndex);
    SetCurrentDifficulty(gameData.Difficulty);
    SetCurrentDifficultyLevel(gameData.DifficultyLevel);
    // The selection list is not part of gameData. It keeps its stored value until SetSelectionList
    // is called.
    SetRandomBuffList(gameData.RandomBuffList);
}

GameMapType LoadingManager::CurrentMapType() const { return GameMapType(_preferences.GetInt(Key(MapTypeKey))); }
GameSavePathType LoadingManager::GameSavePathType() const {
    // The leading :: is needed because inside the class the plain name means this method, not the
    // enum.
    return ::GameSavePathType(_preferences.GetInt(Key(SaveTypeKey)));
}
int LoadingManager::CurrentMapId() const { return _preferences.GetInt(Key(MapIdKey)); }
int LoadingManager::CurrentTypedMapId() const { return _preferences.GetInt(Key(TypedMapIdKey)); }
int LoadingManager::GeneratorIndex() const { return _preferences.GetInt(Key(GeneratorIndexKey)); }
int LoadingManager::CurrentDifficulty() const { return _preferences.GetInt(Key(DifficultyKey)); }
int LoadingManager::CurrentDifficultyLevel() const { return _preferences.GetInt(Key(DifficultyLevelKey)); }

// The enum is stored as its number, so renumbering the enumerators would change the meaning of
// values already stored.
void LoadingManager::SetCurrentMapType(GameMapType type) { _preferences.SetInt(Key(MapTypeKey), int(type)); }
void LoadingManager::SetGameSavePathType(::GameSavePathType type) { _preferences.SetInt(Key(SaveTypeKey), int(type)); }
void LoadingManager::SetCurrentMapId(int id) { _preferences.SetInt(Key(MapIdKey), id); }
void LoadingManager::SetCurrentTypedMapId(int id) { _preferences.SetInt(Key(TypedMapIdKey), id); }
void LoadingManager::SetGeneratorIndex(int index) { _preferences.SetInt(Key(GeneratorIndexKey), index); }
void LoadingManager::SetCurrentDifficulty(int difficulty) { _preferences.SetInt(Key(DifficultyKey), difficulty); }
void LoadingManager::SetCurrentDifficultyLevel(int level) { _preferences.SetInt(Key(DifficultyLevelKey), level); }

std::vector<int> LoadingManager::RandomBuffList() const {
    try {
        // Declared inside the try block, so a half-read list is dropped if reading fails.
        std::vector<int> buffs;
        // A missing value reads as "[]" and gives an empty list. Malformed JSON ends in the
        // handler below and also gives an empty list, so the match can still be built.
        ReadJson(_preferences.GetString(Key(RandomBuffsKey), "[]"), buffs, RandomBuffsKey);
        return buffs;
    } catch (const JsonError& error) {
        LogError("The match goes without leader buffs: {}", error.what());
        return {};
    }
}

void LoadingManager::SetRandomBuffList(const std::vector<int>& buffs) {
    _preferences.SetString(Key(RandomBuffsKey), WriteJson(buffs));
}

std::vector<int> LoadingManager::SelectionList() const {
    // The clamp turns a count of -1 into 0 and a count of 5000 into 1000. Without it, a negative
    // count would become a huge size_t.
    std::vector<int> selections(size_t(std::clamp(_preferences.GetInt(Key(SelectionCountKey)), 0, MaxSelections)));
    // A missing entry reads as -1 and keeps its place, so the entries after it do not shift.
    for (size_t index = 0; index < selections.size(); ++index)
        selections[index] = _preferences.GetInt(Key(SelectionKey(index)), -1);
    return selections;
}

// A shorter list does not erase the old tail, but the count hides it. After a list of 3 and then
// one of 2, the entry with index 2 is still stored, and SelectionList stops before it.
void LoadingManager::SetSelectionList(const std::vector<int>& selections) {
    _preferences.SetInt(Key(SelectionCountKey), int(selections.size()));
    for (size_t index = 0; index < selections.size(); ++index)
        _preferences.SetInt(Key(SelectionKey(index)), selections[index]);
}

// Free maps

int LoadingManager::GetFreeMapSeed(int difficulty, int difficultyLevel) const {
    return _preferences.GetInt(Key(FreeMapSeedKey(difficulty, difficultyLevel)));
}

int LoadingManager::GetFreeMapRerollTimes(int difficulty, int difficultyLevel) const {
    return _preferences.GetInt(Key(FreeMapRerollsKey(difficulty, difficultyLevel)));
}

void LoadingManager::SetFreeMapSeed(int difficulty, int difficultyLevel, int seed) {
    SetOrErase(Key(FreeMapSeedKey(difficulty, difficultyLevel)), seed);
}

void LoadingManager::SetFreeMapRerollTimes(int difficulty, int difficultyLevel, int times) {
    SetOrErase(Key(FreeMapRerollsKey(difficulty, difficultyLevel)), times);
}

// Values below 1 are erased, so "not set" and 0 are the same state. SetFreeMapSeed(1, 2, 0)
// removes the key, and GetFreeMapSeed(1, 2) then returns 0.
void LoadingManager::SetOrErase(const std::string& key, int value) {
    value < 1 ? _preferences.Erase(key) : _preferences.SetInt(key, value);
}

// Reads the seed back after storing it, so the caller gets the same value that MapSeed later finds
// for a free map of this difficulty and level. A drawn seed is at least 1, so SetOrErase stores
// it.
int LoadingManager::KeepFreeMapSeed(int difficulty, int difficultyLevel) {
    if (GetFreeMapSeed(difficulty, difficultyLevel) < 1) SetFreeMapSeed(difficulty, difficultyLevel, DrawMapSeed());
    return GetFreeMapSeed(difficulty, difficultyLevel);
}

void LoadingManager::ListenToCues(EventBus& cues) {
    // Listens on the given bus, not on _events. The zeros erase both values, so the next
    // KeepFreeMapSeed for this pair draws a new seed, and the rerolls count from 0 again.
    cues.Listen<ON_FREE_MAP_USED_UP>(*this, [this](const FreeMapArg& map) {
        SetFreeMapSeed(map.difficulty, map.difficultyLevel, 0);
        SetFreeMapRerollTimes(map.difficulty, map.difficultyLevel, 0);
    });
}

// The players

void LoadingManager::SetDefaultPlayer(LocalPlayerInfo player) {
    _localPlayerId = player.PlayerId;
    // IsPlayBackNext is true only if PlayBackRoomInfo has a record, so the pointer can be
    // dereferenced without another check.
    MatchedPlayerInfos = IsPlayBackNext() ? PlayBackRoomInfo()->setup.players : std::vector{std::move(player)};
}

// Replaces the whole list. ResetRoomPlayerInfo looks members up in it, so it must be called again
// after this for its table to follow.
void LoadingManager::SetPlayers(const MatchResult& players, int64_t localPlayerId) {
    _localPlayerId = localPlayerId;
    MatchedPlayerInfos.clear();
    for (const MatchedPlayerInfo& player : players.PlayerList) {
        // The braces fill the fields by position, so this order must match the declaration of
        // LocalPlayerInfo.
        LocalPlayerInfo info = {player.PlayerId, player.DivisionRank, player.Level, player.HeadIconIndex, player.Name};
        for (const UserCard& card : player.CardList)
            info.CardList.push_back({card.CardId, card.CardLevel, card.CardExp});
        MatchedPlayerInfos.push_back(std::move(info));
    }
}

// Joins two sources by PlayerId: the hero comes from the room's member, the other details from
// MatchedPlayerInfos. Without a room, the table stays empty.
void LoadingManager::ResetRoomPlayerInfo() {
    _roomPlayerInfoDictionary.clear();
    if (!RoomInfo) return;
    for (const PlayerInfo& member : RoomInfo->PlayerList) {
        const auto player = std::ranges::find(MatchedPlayerInfos, member.PlayerId, &LocalPlayerInfo::PlayerId);
        // A member without a matched entry is left out, so GetRoomPlayerInfo returns null for that
        // id.
        if (player == MatchedPlayerInfos.end()) continue;
        _roomPlayerInfoDictionary[member.PlayerId] = {member.PlayerId,       player->DivisionRank, player->Level,
                                                      player->HeadIconIndex, player->Name,         member.HeroId};
    }
}

// The pointer is valid only until the next ResetRoomPlayerInfo, which clears the map.
const LoadingManager::RoomPlayerInfo* LoadingManager::GetRoomPlayerInfo(int64_t playerId) const {
    const auto found = _roomPlayerInfoDictionary.find(playerId);
    return found == _roomPlayerInfoDictionary.end() ? nullptr : &found->second;
}

// Replays

const MatchRecord* LoadingManager::PlayBackRoomInfo() const {
    // A record from SetPlayBack comes first and is not tied to a player.
    if (_playBackRoom) return &*_playBackRoom;
    // The last match is offered only to the player who played it. If another player has signed in
    // since, Key returns a different text, and the result is null.
    return _lastMatch && _lastMatchKey == Key(LastMatchKey) ? &*_lastMatch : nullptr;
}

void LoadingManager::KeepLastMatch(MatchRecord record) {
    _lastMatch = std::move(record);
    _lastMatchKey = Key(LastMatchKey);
}

// Drops one record per call. If both are set, the first call removes the one from SetPlayBack,
// which makes the last match available again, and a second call removes that one.
void LoadingManager::ClearPlayBack() { _playBackRoom ? _playBackRoom.reset() : _lastMatch.reset(); }

// Starting a match

void LoadingManager::AskForLoadingScene(const LoadingSceneRequest& request, bool isPlayBack) {
    // Set before the request goes out, so that whoever handles it already gets the right answer
    // from IsPlayBackNext. Each request sets it, so a replay does not turn the next normal match
    // into a replay.
    _isPlayBackNext = isPlayBack;
    _events.Ask<REQUEST_LOADING_SCENE>(request);
}

void LoadingManager::StartPlayBack() {
    if (!_app.Need<MatchTransit>().isUnderWay) AskForLoadingScene({.withTransition = false}, true);
}

void LoadingManager::LoadGameScene(::GameSavePathType savePathType, std::optional<::LoadSceneArg> argument) {
    if (_app.Need<MatchTransit>().isUnderWay) return;
    // This match does not belong to a room, so the room of an earlier match must not stay behind.
    RoomInfo.reset();
    // The save type travels through the preferences, where MakeMatchSetup reads it.
    SetGameSavePathType(savePathType);
    LoadSceneArg = std::move(argument);
    AskForLoadingScene({.withTransition = !_isInGameScene}, false);
}

void LoadingManager::LoadRoomGame(const ::RoomInfo& room, const MatchResult& players, MatchSetup setup) {
    if (_app.Need<MatchTransit>().isUnderWay) return;
    // The order matters: ResetRoomPlayerInfo combines RoomInfo with the list that SetPlayers
    // fills, so both must be set first.
    RoomInfo = room;
    SetPlayers(players, setup.localPlayerId);
    ResetRoomPlayerInfo();
    SetCurrentMapType(setup.mapType);
    // Must come before the next line, which moves the setup away.
    setup.startTime = CheckedStartOf(room);
    // TakeMatch returns this match instead of calling PrepareMatch, so MakeMatchSetup and the
    // stored settings are not used for it.
    SetPreparedMatch({.setup = std::move(setup)});
    AskForLoadingScene({.withTransition = true, .isOnline = true}, false);
}

// Returns when the room's match began, or the current time if the room's value is more than a day off.
// All devices of a player need the same value, because the backend pays once for each start time.
int64_t LoadingManager::CheckedStartOf(const ::RoomInfo& room) const {
    const int64_t now = Now(), start = StartOf(room);
    // A start 2 hours ago is kept, and one 25 hours ago is replaced by the current time. Both
    // comparisons are strict, so a start exactly one day off is replaced too.
    return start > now - Consts::SecondOneDay && start < now + Consts::SecondOneDay ? start : now;
}

PreparedMatch LoadingManager::PrepareMatch() {
    // Needs both the flag and a record. StartPlayBack without a record therefore leads to a normal
    // match.
    if (!IsPlayBackNext()) return {.setup = MakeMatchSetup()};
    const MatchRecord& record = *PlayBackRoomInfo();
    // Copies the record, so the stored one stays as it was and can be played again. The flag below
    // is set on next.setup only, not on the setup inside next.record.
    PreparedMatch next = {.setup = record.setup, .save = record.save, .record = record};
    next.setup.isPlayBack = true;
    return next;
}

// Call this once per match, because it changes state. The exchange clears IsFileBack: with
// FileBackTime at 2, the first call gives a fileBackTime of 2 and the next call gives 0. MapSeed
// may also draw another seed each time. Endless buffs are passed on only for an endless map, so
// those left from such a run do not reach another type of match.
MatchSetup LoadingManager::MakeMatchSetup() {
    MatchSetup setup = {
        .players = MatchedPlayerInfos,
        .localPlayerId = _localPlayerId,
        .mapType = CurrentMapType(),
        .mapId = CurrentMapId(),
        .typedMapId = CurrentTypedMapId(),
        .generatorIndex = GeneratorIndex(),
        .seed = MapSeed(),
        .difficulty = CurrentDifficulty(),
        .difficultyLevel = CurrentDifficultyLevel(),
        .selectionList = SelectionList(),
        .randomBuffs = RandomBuffList(),
        .endlessBuffs = CurrentMapType() == GameMapType::EndlessMap ? EndlessBuffs : std::vector<EndlessBuffData>(),
        .savePathType = GameSavePathType(),
        .startTime = Now(),
        .fileBackTime = std::exchange(IsFileBack, false) ? FileBackTime : 0,
    };
    // Ensures that the setup has at least one player, even if neither SetDefaultPlayer nor
    // SetPlayers has filled the list.
    if (setup.players.empty()) setup.players.push_back({.PlayerId = _localPlayerId});
    return setup;
}

// The server's time, if known, otherwise the device's.
int64_t LoadingManager::Now() const {
    const auto* server = _app.Find<ServerTimeManager>();
    return server ? server->GetCurrentTimeStamp() : _app.Get<WallClock>().UtcNow().UnixSeconds();
}

// Only a free map uses the kept seed. Other map types, and a free map without one, get a new seed
// at each call. A seed drawn here is not stored, unlike in KeepFreeMapSeed.
int LoadingManager::MapSeed() const {
    const int kept = GetFreeMapSeed(CurrentDifficulty(), CurrentDifficultyLevel());
    return CurrentMapType() == GameMapType::FreeMap && kept > 0 ? kept : DrawMapSeed();
}

PreparedMatch LoadingManager::TakeMatch() {
    // The exchange empties _preparedMatch, so a prepared match is handed out once and the next
    // call falls back to PrepareMatch.
    return _preparedMatch ? *std::exchange(_preparedMatch, {}) : PrepareMatch();
}
