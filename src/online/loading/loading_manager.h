#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/scope.h"
#include "engine/event/event_bus.h"
#include "online/backend/room_messages.h"
#include "sim/commands/room_link.h"
#include "sim/core/match_setup.h"
#include "sim/match/match_record.h"

class Preferences;

inline constexpr char SplashSceneName[] = "SplashScene";
inline constexpr char StartSceneName[] = "StartGameScene";
inline constexpr char MatchSceneName[] = "GameScene";
inline constexpr char LoadingSceneName[] = "LoadingScene";
inline constexpr char LoadingSceneMatchedName[] = "LoadingSceneMatched";
inline constexpr char MenuSceneName[] = "MenuScene";

struct LoadSceneGameData {
    GameMapType MapType = GameMapType::FreeMap;
    GameSavePathType SavePathType = GameSavePathType::Normal;
    int MapId = 0;
    int TypedMapId = -1;
    int Difficulty = 0;
    int DifficultyLevel = 0;
    int GeneratorIndex = 0;
    std::vector<int> RandomBuffList;
};

struct LoadSceneArg {
    std::vector<int> Buffs;  // The leader buffs that the loading scene reveals.
};

struct PreparedMatch {
    MatchSetup setup;
    RunSave save;                    // The save from which the run continues. Empty for a new run.
    std::shared_ptr<RoomLink> room;  // Set by the loading scene of an online match.
    MatchRecord record;              // Set for a replay.
};

// Raised on the app's bus to open a loading scene.
struct LoadingSceneRequest {
    bool withTransition = false;  // Closes the menu first.
    bool isOnline = false;        // The loading scene waits until the room's match begins.
};
struct REQUEST_LOADING_SCENE : EventWith<LoadingSceneRequest> {};

// Carries the settings of the next match from the menu or a room into the match.
class LoadingManager : public Owner {
public:
    struct RoomPlayerInfo {
        int64_t PlayerId = 0;
        int DivisionRank = 0;
        int Level = 0;
        int HeadIconIndex = 0;
        std::string Name;
        int HeroId = 0;
    };

    // The preference with the room id of the player's unfinished online match. Use it with PlayerKey.
    static constexpr std::string_view LastConnectedRoomIdKey = "LAST_CONNECTED_ROOM_ID";

    explicit LoadingManager(Scope& app);

    // Sets what the next match will be. Ignored from the request for a match until its loading scene opens.
    void SetSceneGameData(const LoadSceneGameData& gameData);

    GameMapType CurrentMapType() const;
    ::GameSavePathType GameSavePathType() const;
    int CurrentMapId() const;
    int CurrentTypedMapId() const;
    int GeneratorIndex() const;
    int CurrentDifficulty() const;
    int CurrentDifficultyLevel() const;
    std::vector<int> RandomBuffList() const;
    std::vector<int> SelectionList() const;
    void SetCurrentMapType(GameMapType type);
    void SetGameSavePathType(::GameSavePathType type);
    void SetCurrentMapId(int id);
    void SetCurrentTypedMapId(int id);
    void SetGeneratorIndex(int index);
    void SetCurrentDifficulty(int difficulty);
    void SetCurrentDifficultyLevel(int level);
    void SetRandomBuffList(const std::vector<int>& buffs);
    void SetSelectionList(const std::vector<int>& selections);

    // 0 if no seed is set.
    int GetFreeMapSeed(int difficulty, int difficultyLevel) const;
    int GetFreeMapRerollTimes(int difficulty, int difficultyLevel) const;
    void SetFreeMapSeed(int difficulty, int difficultyLevel, int seed);
    void SetFreeMapRerollTimes(int difficulty, int difficultyLevel, int times);

    // Returns the seed. If none is set, draws and stores one first.
    int KeepFreeMapSeed(int difficulty, int difficultyLevel);

    // Gives the signed-in player the free maps and the last room that earlier versions stored without an owner.
    void TakeOver();

    // Forgets a free map's seed after the first wave of its match, or when the match ends earlier.
    void ListenToCues(EventBus& cues);

    void SetDefaultPlayer(LocalPlayerInfo player);                       // A replay keeps its own players.
    void SetPlayers(const MatchResult& players, int64_t localPlayerId);  // Sets the players matched by the backend.

    // Updates what GetRoomPlayerInfo returns.
    void ResetRoomPlayerInfo();
    const RoomPlayerInfo* GetRoomPlayerInfo(int64_t playerId) const;  // Null if the player is unknown.

    // The record from SetPlayBack, otherwise the one from KeepLastMatch, or null.
    const MatchRecord* PlayBackRoomInfo() const;
    void SetPlayBack(MatchRecord record) { _playBackRoom = std::move(record); }
    void KeepLastMatch(MatchRecord record);
    void ClearPlayBack();
    void StartPlayBack();
    bool IsPlayBackNext() const { return _isPlayBackNext && PlayBackRoomInfo(); }

    void LoadGameScene(::GameSavePathType savePathType, std::optional<::LoadSceneArg> argument);

    void LoadRoomGame(const ::RoomInfo& room, const MatchResult& players, MatchSetup setup);

    // Returns the replay if IsPlayBackNext. Otherwise, returns a match with the settings above, and clears IsFileBack.
    PreparedMatch PrepareMatch();

    // Sets the match that the next TakeMatch returns instead of the result of PrepareMatch.
    void SetPreparedMatch(PreparedMatch match) { _preparedMatch = std::move(match); }
    PreparedMatch TakeMatch();

    bool IsInGameScene() const { return _isInGameScene; }

    std::vector<LocalPlayerInfo> MatchedPlayerInfos;
    std::optional<::RoomInfo> RoomInfo;
    std::optional<::LoadSceneArg> LoadSceneArg;
    std::string MenuRedirect;                   // The panel that the menu opens next, such as "StoryMapPanel/7/".
    std::vector<EndlessBuffData> EndlessBuffs;  // All buffs bought in the endless run.

    // IsFileBack is true if the next match continues a lost run that was restored from its backup. FileBackTime counts
    // the run's restores, including this one.
    bool IsFileBack = false;
    int FileBackTime = 0;

private:
    void AskForLoadingScene(const LoadingSceneRequest& request, bool isPlayBack);
    MatchSetup MakeMatchSetup();
    std::string Key(std::string_view name) const;
    void SetOrErase(const std::string& key, int value);
    int MapSeed() const;
    int64_t Now() const;
    int64_t CheckedStartOf(const ::RoomInfo& room) const;

    Scope& _app;
    Preferences& _preferences;
    EventBus& _events;
    bool _isInGameScene = false;
    int64_t _localPlayerId = 0;
    std::map<int64_t, RoomPlayerInfo> _roomPlayerInfoDictionary;
    std::optional<MatchRecord> _playBackRoom, _lastMatch;
    std::string _lastMatchKey;  // Identifies the player who played _lastMatch.
    bool _isPlayBackNext = false;
    std::optional<PreparedMatch> _preparedMatch;
};
