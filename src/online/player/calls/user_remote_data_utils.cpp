#include "online/player/calls/user_remote_data_utils.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/text/numbers.h"
#include "online/accounts/session/player_key.h"
#include "online/backend/error_kind.h"
#include "online/backend/user_custom_data_client.h"

namespace {

using Ints = OrderedMap<int, int>;
using Texts = OrderedMap<int, std::string>;

std::string_view CutPart(std::string_view& text, char separator) {
    const std::string_view part = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(part.size() + 1, text.size()));
    return part;
}

// Reads 13|2|28|5 as the pairs (13, 2) and (28, 5). Ignores pairs whose key is not a number.
template <typename ReadValue>
void ForEachPair(std::string_view text, char separator, ReadValue readValue) {
    while (!text.empty()) {
        const std::string_view key = CutPart(text, separator);
        const std::string_view value = CutPart(text, separator);
        int number = 0;
        if (TypeParse::TryParse(key, number)) readValue(number, value);
    }
}

Ints ReadInts(std::string_view text, char separator) {
    Ints ints;
    ForEachPair(text, separator, [&](int key, std::string_view value) {
        int number = 0;
        if (TypeParse::TryParse(value, number)) ints[key] = number;
    });
    return ints;
}

Texts ReadTexts(std::string_view text) {
    Texts texts;
    ForEachPair(text, '|', [&](int key, std::string_view value) { texts[key] = value; });
    return texts;
}

template <typename Value>
std::string WriteTable(const OrderedMap<int, Value>& table, char separator) {
    std::string text;
    for (const auto& [key, value] : table) {
        if (!text.empty()) text += separator;
        text += fmt::format("{}{}{}", key, separator, value);
    }
    return text;
}

// Whether the key's value can only grow. A lower value is then outdated.
bool OnlyGrows(int key) {
    using enum UserRemoteDataUtils::Key;
    constexpr UserRemoteDataUtils::Key Keys[] = {MAX_STORY_LEVEL, CURRENT_GUIDE_LEVEL, GAME_FINISH_COUNT,
                                                 ACCU_GAME_TIME,  GAME_WIN_COUNT,      HIGHEST_PASS_LEVEL,
                                                 GAME_COUNT};
    return std::ranges::count(Keys, UserRemoteDataUtils::Key(key)) > 0;
}

void TakeChanges(Ints& values, const Ints& changes) {
    for (const auto& [key, number] : changes) {
        const int* known = values.Find(key);
        // GuideDone is -1 and counts as the highest number.
        if (!known || !OnlyGrows(key) || unsigned(*known) < unsigned(number)) values[key] = number;
    }
}

// Returns the text after a change. If `change` is a dictionary (key;value;key;value), it is merged into `text`.
std::string Changed(const std::string& text, const std::string& change) {
    const Ints entries = ReadInts(change, ';');
    if (entries.Empty() || WriteTable(entries, ';') != change) return change;
    Ints dictionary = ReadInts(text, ';');
    for (const auto& [key, number] : entries) dictionary[key] = number;
    return WriteTable(dictionary, ';');
}

void TakeChanges(Texts& values, const Texts& changes) {
    for (const auto& [key, change] : changes) values[key] = Changed(values[key], change);
}

// Whether the backend has no values for the player yet.
bool IsOfNewPlayer(const Errors::ApiException& refusal) {
    return refusal.IsRefusal && ErrorKind(refusal.Result.Error) == ErrorKind::NO_USER_RECORDS;
}

// Sets the value of a key. Returns false if the key already had this value.
template <typename Value>
bool Change(OrderedMap<int, Value>& table, int key, const Value& value) {
    const Value* known = table.Find(key);
    if (known && *known == value) return false;
    table[key] = value;
    return true;
}

}  // namespace

UserRemoteDataUtils::UserRemoteDataUtils(Scope& account, const UserCustomData& fetched)
    : UserRemoteDataUtils(account, fetched, &account.Need<UserCustomDataClient>()) {}

UserRemoteDataUtils::UserRemoteDataUtils(Scope& app) : UserRemoteDataUtils(app, {}, nullptr) {}

UserRemoteDataUtils::UserRemoteDataUtils(Scope& scope, const UserCustomData& fetched,
                                         const UserCustomDataClient* client)
    : _client(client),
      _preferences(scope.Need<Preferences>()),
      _mainThread(scope.Need<MainThread>()),
      _intsPreference(PlayerKey(scope, "REMOTE_VALUE_BACKUP_INT")),
      _stringsPreference(PlayerKey(scope, "REMOTE_VALUE_BACKUP_STR")) {
    Take(fetched);
    Upload();
}

// Applies the fetched values, then this device's changes that the backend does not have yet.
void UserRemoteDataUtils::Take(const UserCustomData& fetched) {
    for (const std::string& newer : {fetched.IntData, _preferences.GetString(_intsPreference)})
        TakeChanges(_ints, ReadInts(newer, '|'));
    for (const std::string& newer : {fetched.StrData, _preferences.GetString(_stringsPreference)})
        TakeChanges(_strings, ReadTexts(newer));
}

void UserRemoteDataUtils::SetInt(Key key, int value) {
    if (Change(_ints, int(key), value)) Keep(_intsPreference, key, std::to_string(value));
}

std::string UserRemoteDataUtils::GetString(Key key, std::string_view otherwise) const {
    return _strings.GetValueOrDefault(int(key), std::string(otherwise));
}

void UserRemoteDataUtils::SetString(Key key, std::string value) {
    if (value.find('|') != value.npos) throw std::invalid_argument("a remote value with a |: " + value);
    if (Change(_strings, int(key), value)) Keep(_stringsPreference, key, value);
}

int UserRemoteDataUtils::GetDicInt(Key key, int innerKey, int otherwise) const {
    int value = otherwise;
    if (const std::string* dictionary = _strings.Find(int(key))) {
        ForEachPair(*dictionary, ';', [&](int one, std::string_view text) {
            int number = 0;
            if (one == innerKey && TypeParse::TryParse(text, number)) value = number;
        });
    }
    return value;
}

void UserRemoteDataUtils::SetDicInt(Key key, int innerKey, int value) {
    Ints dictionary = ReadInts(GetString(key), ';');
    if (!Change(dictionary, innerKey, value)) return;
    _strings[int(key)] = WriteTable(dictionary, ';');
    Keep(_stringsPreference, key, fmt::format("{};{}", innerKey, value));
}

void UserRemoteDataUtils::Keep(const std::string& preference, Key key, const std::string& value) {
    Texts changes = ReadTexts(_preferences.GetString(preference));
    TakeChanges(changes, {{int(key), value}});
    _preferences.SetString(preference, WriteTable(changes, '|'));
    if (!_uploading) Upload();
}

Task<> UserRemoteDataUtils::Upload() {
    constexpr double ShortestPause = 2, LongestPause = 60;  // In seconds. Changes gather during a pause.
    if (!_client) co_return;
    _uploading = true;
    double pause = ShortestPause;
    while (IsWaiting(_intsPreference) || IsWaiting(_stringsPreference)) {
        co_await _mainThread.Delay(pause);
        const bool isSent = co_await SendChanges();
        pause = isSent ? ShortestPause : std::min(2 * pause, LongestPause);
    }
    _uploading = false;
}

// Adds the changes to the backend's newest tables, because it accepts only whole tables.
Task<bool> UserRemoteDataUtils::SendChanges() {
    const ApiResult<UserCustomData> newest = co_await _client->FetchUserDataAsync();
    if (newest.IsOk()) {
        Take(newest.Data());
    } else if (!IsOfNewPlayer(newest.Error())) {
        LogWarning("The account's values wait: {}", newest.Error().what());
        co_return false;
    }
    bool isSent = co_await Send(_intsPreference, WriteTable(_ints, '|'), &UserCustomDataClient::SetUserIntDataAsync);
    isSent &=
        co_await Send(_stringsPreference, WriteTable(_strings, '|'), &UserCustomDataClient::SetUserStringDataAsync);
    co_return isSent;
}

Task<bool> UserRemoteDataUtils::Send(std::string preference, std::string table, SendTable send) {
    const std::string changes = _preferences.GetString(preference);
    if (changes.empty()) co_return true;
    const ApiResult<int> reply = co_await (_client->*send)(std::move(table));
    if (!reply.IsOk()) {
        LogWarning("The account's values wait: {}", reply.Error().what());
        co_return false;
    }
    if (_preferences.GetString(preference) == changes) _preferences.Erase(preference);  // Keeps newer changes.
    co_return true;
}
