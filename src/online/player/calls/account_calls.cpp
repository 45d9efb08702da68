#include "online/player/calls/account_calls.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/task/main_thread.h"
#include "engine/task/waiting.h"
#include "online/backend/user_info_client.h"

AccountCalls::AccountCalls(Scope& account)
    : _account(account), _mainThread(account.Need<MainThread>()), _server(account.Need<ServerUtils>()) {}

void AccountCalls::Doubt() {
    if (_inDoubt) return;
    LogInfo("The account is fetched anew, for the game may not know its newest state.");
    _inDoubt = true;
    FetchAll();
}

Task<> AccountCalls::Settled() {
    if (_inDoubt) co_await _settled.Next();
}

Task<> AccountCalls::Idle() {
    while (_calling) co_await _turnEnded.Next();
}

void AccountCalls::TellOfRefusal(Hints hints) {
    if (hints != Hints::Hidden) _server.Tell(ErrorHandler::GetErrorMessage(ErrorKind::TEMPORARY_UNAVAILABLE));
}

// Returns a hint for some of the errors that outdated data can cause. Empty for all other errors.
std::string_view AccountCalls::WhyOutdated(ErrorKind error) {
    switch (error) {
        case ErrorKind::ALREADY_TOOK_ATTENDANCE:
        case ErrorKind::ACHIEVEMENT_REWARD_CLAIMED:
        case ErrorKind::ACHIEVEMENT_FINISHED:
        case ErrorKind::TASK_REWARD_RECEIVED:
        case ErrorKind::DAY_TASK_REWARD_RECEIVED:
            return "该奖励已被领取！";
        case ErrorKind::COMMODITY_BUYING_TOO_MUCH:
        case ErrorKind::IAP_ALREADY_PURCHASED:
            return ErrorHandler::GetErrorMessage(ErrorKind::REPEAT_BUYING);
        case ErrorKind::NOT_READY_FOR_CLAIM:
        case ErrorKind::TASK_NOT_COMPLETE:
        case ErrorKind::NOT_TASK_TIME_YET:
        case ErrorKind::ACHIEVEMENT_NOT_COMPLETED:
            return ErrorHandler::GetErrorMessage(ErrorKind::TEMPORARY_UNAVAILABLE);
        default:
            return "";
    }
}

// Whether this error shows that the game's data may be outdated.
bool AccountCalls::LeavesDoubt(ErrorKind error) {
    switch (error) {
        case ErrorKind::TEMPORARY_UNAVAILABLE:
        case ErrorKind::COIN_NOT_ENOUGH:
        case ErrorKind::DIAMOND_NOT_ENOUGH:
        case ErrorKind::ITEM_NOT_ENOUGH:
        case ErrorKind::EXP_NOT_ENOUGH:
        case ErrorKind::CARD_ALREADY_MAX_LEVEL:
        case ErrorKind::NO_KEY_TO_OPEN_BOX:
        case ErrorKind::TREASURE_BOX_ALREADY_OPENING:
        case ErrorKind::OTHER_TREASURE_BOX_OPENING:
        case ErrorKind::HERO_ALREADY_EXIST:
        case ErrorKind::REPEAT_BUYING:
        case ErrorKind::REWARD_CLAIMED:
        case ErrorKind::LEVEL_REWARD_ALREADY_CLAIMED:
            return true;
        default:
            return !WhyOutdated(error).empty();
    }
}

Task<> AccountCalls::NextTurn() {
    while (_calling) co_await _turnEnded.Next();
    _calling = true;
}

void AccountCalls::EndTurn() {
    _calling = false;
    _turnEnded.Raise();
}

Task<> AccountCalls::FetchAll() {
    constexpr double FirstPause = 1, LongestPause = 30;  // In seconds.
    for (double pause = FirstPause; _inDoubt; pause = std::min(2 * pause, LongestPause)) {
        const Task<> refused = _refused.Next();
        bool fetchedAll = true;
        const bool ownsAnything = co_await HasProfile();
        for (size_t i = 0; ownsAnything && i < _fetches.size(); ++i) fetchedAll &= co_await _fetches[i]();
        if (fetchedAll)
            _inDoubt = false;
        else  // A change that is refused ends the pause. If it was refused during the fetch, there is no pause.
            co_await AnyOf(_mainThread.Delay(pause), refused);
    }
    _settled.Raise();
}

// False if the player has no name yet. All `_fetches` fail then.
Task<bool> AccountCalls::HasProfile() {
    const auto profile = co_await Fetch(Hints::Hidden, &UserInfoClient::FetchUserInfoAsync);
    co_return profile.error != ErrorKind::NO_USER_RECORDS;
}
