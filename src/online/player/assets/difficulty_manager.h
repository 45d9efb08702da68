#pragma once

#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "online/backend/asset_messages.h"

class Configurator;
struct GameClientEvent;

// Which difficulties the signed-in player has unlocked, and how far he has come in each. What they mean stands in
// difficulty_lookups.h.
class DifficultyManager : public Owner {
public:
    explicit DifficultyManager(Scope& account);

    // A match's experience may have opened some since the last time.
    void SetUnlockInfo(const std::vector<int>& levels, const std::vector<int>& stars);

    // The highest one of those that the table still has.
    int GetCurrentMaxDifficulty() const;

    // The highest level unlocked in it, or -1, and the wins at that level.
    int GetDifficultyLevel(int difficulty) const;
    int GetStarCount(int difficulty) const;

    // The wins at any level, and those that it takes to unlock the next one.
    std::pair<int, int> GetStarCount(int difficulty, int level) const;

    void UnpackDifficultyChange(const DifficultyChange& change);

    // A match at `level` has unlocked the next one. Throws std::invalid_argument for a locked difficulty.
    void OnUnlockNewLevel(int difficulty, int level);

    // Where the level selection opens. Only the player's own steps are remembered, not a room's or a kept run's level.
    int GetSelectedDifficulty() const;
    int GetSelectedLevel(int difficulty) const;
    void RememberSelection(int difficulty, int level);

    // The next newly unlocked difficulty counts as noticed. One at a time.
    void CheckShowNewDifficultyUnlock();

private:
    struct DifficultyInfo {
        int Level = 0, StarCount = 0;
    };

    void TellOfNewDifficulty(int difficulty);
    const DifficultyInfo* ProgressIn(int difficulty) const;

    Scope& _account;
    const Configurator& _tables;
    GameClientEvent& _events;
    std::vector<DifficultyInfo> _progress;  // By difficulty.
};
