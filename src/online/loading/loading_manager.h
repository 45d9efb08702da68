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
    bool HasTapped = false;  // The player has just done so to go on, and need not again.
};

struct PreparedMatch {
    MatchSetup setup;
    RunSave save;                    // Of a run that goes on.
    std::shared_ptr<RoomLink> room;  // Of an online match.
    MatchRecord record;              // Of a match that is played again.
};

// Raised on the app's bus, for the code that changes scenes.
struct LoadingSceneRequest {
    bool withTransition = false;  // The menu closes first.
    bool isOnline = false;        // There the members of a room wait for each other.
};
struct REQUEST_LOADING_SCENE : EventWith<LoadingSceneRequest> {};

// Carries the settings of the next match from the menu or a room through the loading scene into the match. The app has
// one. What must outlast a restart is kept in the preferences, for each player his own, the rest in its fields.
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

    // A room notes its id under the PlayerKey of this, so that the menu can offer to go back there.
    static constexpr std::string_view LastConnectedRoomIdKey = "LAST_CONNECTED_ROOM_ID";

    explicit LoadingManager(Scope& app);

    // Every way into a match says here what it is to be.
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

    // A free map stays the same until its first wave is over, so that starting again is no way to a better one.
    // Each is 0 when it is not set, and a value below 1 forgets it.
    int GetFreeMapSeed(int difficulty, int difficultyLevel) const;
    int GetFreeMapRerollTimes(int difficulty, int difficultyLevel) const;
    void SetFreeMapSeed(int difficulty, int difficultyLevel, int seed);
    void SetFreeMapRerollTimes(int difficulty, int difficultyLevel, int times);

    // That seed, drawn and kept now if it is missing.
    int KeepFreeMapSeed(int difficulty, int difficultyLevel);

    // The free maps and the last room that are nobody's, as earlier versions left them, become the signed-in player's.
    void TakeOver();

    // Follows a match on the bus on which its cues are raised, as long as that lasts.
    void ListenToCues(EventBus& cues);

    // The players: the signed-in one alone, or those whom the backend has matched. A replay has its own.
    void SetDefaultPlayer(LocalPlayerInfo player);
    void SetPlayers(const MatchResult& players, int64_t localPlayerId);

    // Joins the room's members with the matched players. Null for a player who is not in both lists.
    void ResetRoomPlayerInfo();
    const RoomPlayerInfo* GetRoomPlayerInfo(int64_t playerId) const;

    // A record to see again, as often as the player likes: the one that he has set, else that of his own last match.
    // Null without either. StartPlayBack alone leads to it: every other way into a match ignores it.
    const MatchRecord* PlayBackRoomInfo() const;
    void SetPlayBack(MatchRecord record) { _playBackRoom = std::move(record); }
    void KeepLastMatch(MatchRecord record);
    void ClearPlayBack();
    void StartPlayBack();
    bool IsPlayBackNext() const { return _isPlayBackNext && PlayBackRoomInfo(); }

    // Asks for the loading scene of a match without a room.
    void LoadGameScene(::GameSavePathType savePathType, std::optional<::LoadSceneArg> argument);

    // Asks for that of a match in a room.
    void LoadRoomGame(const ::RoomInfo& room, const MatchResult& players, MatchSetup setup);

    // All of the above as a match wants it. It takes the mark of a roll-back along, and clears it.
    PreparedMatch PrepareMatch();

    // Code that adds to that setup (a save, a lesson, the account's hero) hands it back for the match scene, which
    // takes it once. Otherwise that gets a new run with the plain setup.
    void SetPreparedMatch(PreparedMatch match) { _preparedMatch = std::move(match); }
    PreparedMatch TakeMatch();

    bool IsInGameScene() const { return _isInGameScene; }

    std::vector<LocalPlayerInfo> MatchedPlayerInfos;
    std::optional<::RoomInfo> RoomInfo;
    std::optional<::LoadSceneArg> LoadSceneArg;
    std::string MenuRedirect;                   // What the menu opens next: a panel with its arguments, "PANEL/7/".
    std::vector<EndlessBuffData> EndlessBuffs;  // What an endless run's level brings along.

    // A lost run goes on from its backup, for this time.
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
    std::string _lastMatchKey;  // Tells whose it is.
    bool _isPlayBackNext = false;
    std::optional<PreparedMatch> _preparedMatch;
};
