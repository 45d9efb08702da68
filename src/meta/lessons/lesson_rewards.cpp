/*
 * Keeps a note in the preferences for each lesson reward that is still to be claimed. Earn writes
 * the note, and Claim asks for the reward and erases the note after a final answer. ClaimAll walks
 * through the noted lessons and repeats a claim while the answer is TEMPORARY_UNAVAILABLE. Claim
 * and ClaimAll call each other, and `_isClaimingAll` keeps this to one loop at a time.
 */
#include "meta/lessons/lesson_rewards.h"

#include <fmt/format.h>

#include <utility>

#include "engine/files/preferences.h"
#include "engine/task/main_thread.h"
#include "online/accounts/session/player_key.h"
#include "online/player/calls/account_calls.h"
#include "online/player/match_player.h"
#include "online/player/story/game_map_manager.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

// Whether the claim is settled. After any other answer, the reward can still be claimed.
bool IsLastWord(ErrorKind answer) {
    return answer == ErrorKind::SUCCESS || answer == ErrorKind::REWARD_CLAIMED ||
           answer == ErrorKind::NO_STORY_MAP_CONFIG;
}

}  // namespace

LessonRewards* LessonRewards::Of(Scope& scope) {
    Scope& player = PlayerScope(scope);
    // The constructor needs a GameMapManager, so its presence is checked before LessonRewards is
    // requested.
    return player.Find<GameMapManager>() ? &player.Get<LessonRewards>() : nullptr;
}

LessonRewards::LessonRewards(Scope& account)
    : _account(account), _preferences(account.Need<Preferences>()), _story(account.Need<GameMapManager>()) {}

void LessonRewards::Earn(int storyMap) {
    if (_story.GetStoryMapUnlockState(storyMap) != StoryMapUnlockState::Passed)
        _preferences.SetInt(WaitingKey(storyMap), 1);
}

Task<ErrorKind> LessonRewards::Claim(int storyMap) {
    const ErrorKind answer = (co_await _story.ClaimRewardWithoutScore(storyMap)).error;
    // If the await above throws, this line is not reached and the note stays for a later ClaimAll.
    if (IsLastWord(answer)) _preferences.Erase(WaitingKey(storyMap));
    // Starts the repetition without waiting for it. When ClaimAll itself is the caller, the new
    // call returns at once.
    if (answer == ErrorKind::TEMPORARY_UNAVAILABLE) ClaimAll();
    co_return answer;
}

Task<> LessonRewards::ClaimAll() {
    constexpr double Pause = 3;
    if (std::exchange(_isClaimingAll, true)) co_return;
    for (const StoryMapConfig& lesson : _account.Need<Configurator>().Get<StoryMapConfig>()) {
        // A final answer has erased the key. Other errors leave it, but the break moves on to the
        // next lesson, so only TEMPORARY_UNAVAILABLE is repeated here.
        while (_preferences.HasKey(WaitingKey(lesson.id))) {
            co_await _account.Need<AccountCalls>().Settled();
            const ErrorKind answer = co_await Claim(lesson.id);
            if (answer != ErrorKind::TEMPORARY_UNAVAILABLE) break;
            co_await _account.Need<MainThread>().Delay(Pause);
        }
    }
    _isClaimingAll = false;
}

std::string LessonRewards::WaitingKey(int storyMap) const {
    return fmt::format("{}_{}", PlayerKey(_account, "LESSON_REWARD"), storyMap);
}
