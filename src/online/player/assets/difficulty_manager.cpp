/*
 * Tracks how far the player has come in each difficulty, in a list whose index is the difficulty.
 * A full fetch replaces the list, while UnpackDifficultyChange and OnUnlockNewLevel patch single
 * entries. The list has no gaps, so its size is also the number of unlocked difficulties. The
 * preselected difficulty and level live in the remote data instead, and are clamped to the current
 * progress whenever they are read.
 */
#include "online/player/assets/difficulty_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "online/backend/game_client_event.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "sim/data/lookups/difficulty_lookups.h"

using RemoteKey = UserRemoteDataUtils::Key;

DifficultyManager::DifficultyManager(Scope& account)
    : _account(account), _tables(account.Need<Configurator>()), _events(account.Get<GameClientEvent>()) {}

void DifficultyManager::SetUnlockInfo(const std::vector<int>& levels, const std::vector<int>& stars) {
    // The old size shows which difficulties are new: with 2 known and 4 fetched, 2 and 3 are
    // announced.
    const size_t known = _progress.size();
    _progress.clear();
    for (size_t i = 0; i < levels.size(); ++i) _progress.push_back({levels[i], i < stars.size() ? stars[i] : 0});
    // Runs after the list is complete, so listeners can already read the progress of each new
    // difficulty.
    for (size_t i = known; known > 0 && i < _progress.size(); ++i) TellOfNewDifficulty(int(i));
}

int DifficultyManager::GetCurrentMaxDifficulty() const {
    const size_t rows = _tables.Get<DifficultyConfig>().Rows().size();
    // With 5 unlocked difficulties but 4 table rows the result is 3. An empty list would give -1,
    // which is raised to 0.
    return std::max(int(std::min(_progress.size(), rows)) - 1, 0);
}

int DifficultyManager::GetDifficultyLevel(int difficulty) const {
    const DifficultyInfo* info = ProgressIn(difficulty);
    return info ? info->Level : -1;
}

int DifficultyManager::GetStarCount(int difficulty) const {
    const DifficultyInfo* info = ProgressIn(difficulty);
    return info ? info->StarCount : 0;
}

// A level below the highest one counts as complete, and a level above it as not begun. If 5 wins
// are needed and the player has 2 at level 3, level 2 gives {5, 5}, level 3 gives {2, 5} and level
// 4 gives {0, 5}.
std::pair<int, int> DifficultyManager::GetStarCount(int difficulty, int level) const {
    const int needed = GetNeedStars(_tables, difficulty, level);
    const int reached = GetDifficultyLevel(difficulty);
    if (level == reached) return {GetStarCount(difficulty), needed};
    return {level < reached ? needed : 0, needed};
}

void DifficultyManager::UnpackDifficultyChange(const DifficultyChange& change) {
    const size_t difficulty = size_t(change.Difficulty);
    // Only the next free index may be added, since a larger one would leave a gap. A negative
    // difficulty becomes a huge number in the cast and is refused here too.
    if (difficulty > _progress.size()) return;
    const bool isNew = difficulty == _progress.size();
    if (isNew) _progress.emplace_back();
    _progress[difficulty] = {change.Level, change.Star};
    if (isNew) TellOfNewDifficulty(change.Difficulty);
}

// Also preselects the new difficulty for the next match, replacing the player's earlier choice.
void DifficultyManager::TellOfNewDifficulty(int difficulty) {
    _events.OnUnlockNewDifficulty.Raise(difficulty);
    _account.Need<UserRemoteDataUtils>().SetInt(RemoteKey::LAST_SELECTED_DIFFICULTY, difficulty);
}

// Unlocks the level after `level`, unless a fetch has already unlocked it.
void DifficultyManager::OnUnlockNewLevel(int difficulty, int level) {
    if (!ProgressIn(difficulty)) throw std::invalid_argument(fmt::format("wrong difficulty {}", difficulty));
    DifficultyInfo& info = _progress[size_t(difficulty)];
    // Wins start at 0 on the new level. If the player is already beyond `level`, the entry stays,
    // so wins fetched for the higher level aren't lost.
    if (info.Level <= level) info = {level + 1, 0};
    _account.Need<UserRemoteDataUtils>().SetDicInt(RemoteKey::LAST_SELECTED_DIFFICULTY_LEVEL, difficulty, info.Level);
}

int DifficultyManager::GetSelectedDifficulty() const {
    const int last = _account.Need<UserRemoteDataUtils>().GetInt(RemoteKey::LAST_SELECTED_DIFFICULTY);
    return std::clamp(last, 0, GetCurrentMaxDifficulty());
}

int DifficultyManager::GetSelectedLevel(int difficulty) const {
    const auto& remote = _account.Need<UserRemoteDataUtils>();
    const int last = remote.GetDicInt(RemoteKey::LAST_SELECTED_DIFFICULTY_LEVEL, difficulty);
    // A locked difficulty has level -1. The inner max keeps the upper bound from falling below 0,
    // which std::clamp doesn't allow.
    return std::clamp(last, 0, std::max(0, GetDifficultyLevel(difficulty)));
}

void DifficultyManager::RememberSelection(int difficulty, int level) {
    // This also refuses each level of a locked difficulty, because its highest level is -1.
    if (level < 0 || level > GetDifficultyLevel(difficulty)) return;
    auto& remote = _account.Need<UserRemoteDataUtils>();
    remote.SetInt(RemoteKey::LAST_SELECTED_DIFFICULTY, difficulty);
    remote.SetDicInt(RemoteKey::LAST_SELECTED_DIFFICULTY_LEVEL, difficulty, level);
}

void DifficultyManager::CheckShowNewDifficultyUnlock() {
    auto& remote = _account.Need<UserRemoteDataUtils>();
    for (int difficulty = 1; difficulty <= GetCurrentMaxDifficulty(); ++difficulty) {
        if (remote.GetDicInt(RemoteKey::DIFFICULTY_UNLOCK_SHOW, difficulty) != 0) continue;
        // Marks one difficulty per call, so three unseen ones take three calls. Difficulty 0 is
        // left out by the loop.
        return remote.SetDicInt(RemoteKey::DIFFICULTY_UNLOCK_SHOW, difficulty, 1);
    }
}

const DifficultyManager::DifficultyInfo* DifficultyManager::ProgressIn(int difficulty) const {
    // A negative difficulty turns into a huge index in the cast, so one comparison covers both
    // ends of the range.
    return size_t(difficulty) < _progress.size() ? &_progress[size_t(difficulty)] : nullptr;
}
