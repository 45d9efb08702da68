#pragma once

#include <optional>
#include <string>

#include "engine/base/scope.h"
#include "engine/containers/ordered_map.h"
#include "engine/files/preferences.h"
#include "engine/task/task.h"
#include "online/services/api_exception.h"

struct UserCustomData;
struct UserCustomDataClient;

// Small values that the signed-in player's devices share, such as what he has seen.
class UserRemoteDataUtils : public Owner {
public:
    enum class Key : int {
        SHOWED_PRESET_HELP_VIEW = 9,
        MAX_STORY_LEVEL = 10,
        LAST_SELECTED_STORY_MAP_HOR_VAL = 11,
        USER_LAST_DIVISION_SCORE = 12,
        CURRENT_GUIDE_LEVEL = 13,
        GAME_FINISH_COUNT = 14,
        LAST_SELECTED_DIFFICULTY = 15,
        LAST_SELECTED_DIFFICULTY_LEVEL = 16,  // A dictionary: the preselected level of each difficulty.
        LAST_SELECTED_STORY_MAP_ID = 17,
        LAST_BATTLE_PASS_LEVEL = 20,
        MENU_GUIDE_DIC = 21,  // A dictionary.
        LAST_USER_LEVEL = 22,
        LAST_USER_LEVEL_SCORE = 23,
        AB_TEST_DIC = 24,  // A dictionary.
        LAST_SELECT_HERO_ID = 25,
        ACCU_GAME_TIME = 26,
        ALL_GAME_GUIDE_FINISHING_STATUS = 27,  // A dictionary: 1 for each hint that is never shown again.
        GAME_WIN_COUNT = 28,
        LAST_OPENED_ATTENDANCE_DAY_OF_WEEK = 29,
        LAST_ENTERED_PRESET_LEVEL = 30,
        HIGHEST_PASS_LEVEL = 31,
        GAME_COUNT = 32,
        DIFFICULTY_UNLOCK_SHOW = 34,  // A dictionary.
        BATTLE_PASS_UNLOCK = 35,
        MAIL_REWARD = 36,
        GIFTCODE_REWARD = 37,
        FUNCTION_UNLOCK = 38,  // A dictionary: 1 for each menu page that the guide has unlocked.
        LAST_BATTLE_PASS_EXP = 39,
        STORY_MAP_RED_POINT_STATE = 40,
        // Set when the player sees a ranking result, to the Unix day on which the current ranking period ends.
        LAST_SEEN_SETTLEMENT = 41,
        KNOWS_THE_GAME = 42,  // Set if the player knows the game from another server and needs no guide.
        BOUGHT_ONCE = 43,     // Set by the backend. Lists the bought offers that are sold only once.
    };

    // The values of an account: `fetched`, with the changes that this device has not sent yet.
    UserRemoteDataUtils(Scope& account, const UserCustomData& fetched);

    // Values of a player without an account. They stay on this device.
    explicit UserRemoteDataUtils(Scope& app);

    int GetInt(Key key, int otherwise = 0) const { return _ints.GetValueOrDefault(int(key), otherwise); }
    void SetInt(Key key, int value);  // Don't lower a counter such as GAME_COUNT: the old value may come back.

    // Some keys have a text as value. It must not contain "|".
    std::string GetString(Key key, std::string_view otherwise = "") const;
    void SetString(Key key, std::string value);

    // Some keys have a dictionary as value.
    int GetDicInt(Key key, int innerKey, int otherwise = 0) const;
    void SetDicInt(Key key, int innerKey, int value);

private:
    using SendTable = Task<ApiResult<int>> (UserCustomDataClient::*)(std::optional<std::string> userData) const;

    UserRemoteDataUtils(Scope& scope, const UserCustomData& fetched, const UserCustomDataClient* client);

    void Take(const UserCustomData& fetched);
    void Keep(const std::string& preference, Key key, const std::string& value);
    bool IsWaiting(const std::string& preference) const { return !_preferences.GetString(preference).empty(); }
    Task<> Upload();
    Task<bool> SendChanges();
    Task<bool> Send(std::string preference, std::string table, SendTable send);

    const UserCustomDataClient* const _client;  // Null without an account.
    Preferences& _preferences;
    MainThread& _mainThread;
    const std::string _intsPreference, _stringsPreference;  // Preferences that keep changes until the backend has them.
    OrderedMap<int, int> _ints;
    OrderedMap<int, std::string> _strings;  // Dictionaries are texts, too: 4;0;7;1 means {4: 0, 7: 1}.
    bool _uploading = false;
};
