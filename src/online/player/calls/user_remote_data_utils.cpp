#include "online/player/calls/user_remote_data_utils.h"

#include <fmt/format.h>

#include "engine/base/log.h"
#include "engine/text/numbers.h"
#include "online/accounts/session/player_key.h"
#include "online/backend/user_custom_data_client.h"

namespace {

using Ints = OrderedMap<int, int>;

std::string_view CutPart(std::string_view& text, char separator) {
    const std::string_view part = text.substr(0, text.find(separator));
    text.remove_prefix(std::min(part.size() + 1, text.size()));
    return part;
}

// Reads 13|2|28|5 as the pairs (13, 2) and (28, 5). Anything else is passed over.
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

template <typename Value>
std::string WriteTable(const OrderedMap<int, Value>& table, char separator) {
    std::string text;
    for (const auto& [key, value] : table) {
        if (!text.empty()) text += separator;
        text += fmt::format("{}{}{}", key, separator, value);
    }
    return text;
}

// False when it was there already.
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
    const auto newest = [this](const std::string& preference, const std::string& text) {
        return IsWaiting(preference) ? _preferences.GetString(preference) : text;
    };
    _ints = ReadInts(newest(_intsPreference, fetched.IntData), '|');
    ForEachPair(newest(_stringsPreference, fetched.StrData), '|',
                [this](int key, std::string_view value) { _strings[key] = value; });
    Upload();
}

void UserRemoteDataUtils::SetInt(Key key, int value) {
    if (Change(_ints, int(key), value)) Keep(_intsPreference, WriteTable(_ints, '|'));
}

std::string UserRemoteDataUtils::GetString(Key key, std::string_view otherwise) const {
    return _strings.GetValueOrDefault(int(key), std::string(otherwise));
}

void UserRemoteDataUtils::SetString(Key key, std::string value) {
    if (value.find('|') != value.npos) throw std::invalid_argument("a remote value with a |: " + value);
    if (Change(_strings, int(key), value)) Keep(_stringsPreference, WriteTable(_strings, '|'));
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
    if (Change(dictionary, innerKey, value)) SetString(key, WriteTable(dictionary, ';'));
}

void UserRemoteDataUtils::Keep(const std::string& preference, std::string text) {
    _preferences.SetString(preference, std::move(text));
    if (!_uploading) Upload();
}

Task<> UserRemoteDataUtils::Upload() {
    constexpr double ShortestPause = 2, LongestPause = 60;  // Seconds; changes gather meanwhile.
    if (!_client) co_return;
    _uploading = true;
    double pause = ShortestPause;
    while (IsWaiting(_intsPreference) || IsWaiting(_stringsPreference)) {
        co_await _mainThread.Delay(pause);
        const bool sentInts = co_await Upload(_intsPreference, &UserCustomDataClient::SetUserIntDataAsync);
        const bool sentAll =
            co_await Upload(_stringsPreference, &UserCustomDataClient::SetUserStringDataAsync) && sentInts;
        pause = sentAll ? ShortestPause : std::min(2 * pause, LongestPause);
    }
    _uploading = false;
}

Task<bool> UserRemoteDataUtils::Upload(std::string preference, SendText send) {
    const std::string text = _preferences.GetString(preference);
    if (text.empty()) co_return true;
    const ApiResult<int> reply = co_await (_client->*send)(text);
    if (!reply.IsOk()) {
        LogWarning("The account's values wait: {}", reply.Error().what());
        co_return false;
    }
    if (_preferences.GetString(preference) == text) _preferences.Erase(preference);  // Else it has changed since.
    co_return true;
}
