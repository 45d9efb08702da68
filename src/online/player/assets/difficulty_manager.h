#pragma once

#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "online/backend/asset_messages.h"

class Configurator;
struct GameClientEvent;

// The signed-in player's progress in each unlocked difficulty.
class DifficultyManager : public Owner {
public:
    explicit DifficultyManager(Scope& account);

    // Sets the fetched progress. Except at the first call, raises OnUnlockNewDifficulty for each new difficulty.
    void SetUnlockInfo(const std::vector<int>& levels, const std::vector<int>& stars);

    // The highest unlocked difficulty that is in the table of difficulties, or 0.
    int GetCurrentMaxDifficulty() const;

    int GetDifficultyLevel(int difficulty) const;  // The highest unlocked level, or -1 if the difficulty is locked.
    int GetStarCount(int difficulty) const;        // The player's wins at his highest level.

    // The wins at `level` that count for the next level, and the wins needed to unlock it.
    std::pair<int, int> GetStarCount(int difficulty, int level) const;

    void UnpackDifficultyChange(const DifficultyChange& change);

    // Call it when a match unlocks the level after `level`. Throws if the difficulty is locked.
    void OnUnlockNewLevel(int difficulty, int level);

    // The difficulty and level that are preselected for the next match.
    int GetSelectedDifficulty() const;
    int GetSelectedLevel(int difficulty) const;
    void RememberSelection(int difficulty, int level);  // Call it only if the player has chosen them himself.

    // Marks the lowest unseen difficulty as seen.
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
    std::vector<DifficultyInfo> _progress;  // The index is the difficulty.
};
