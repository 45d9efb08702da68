#pragma once

#include <utility>
#include <vector>

#include "engine/base/scope.h"
#include "online/backend/asset_messages.h"

class Configurator;
struct GameClientEvent;

// The signed-in player's progress in each unlocked difficulty. difficulty_lookups.h explains the rules.
class DifficultyManager : public Owner {
public:
    explicit DifficultyManager(Scope& account);

    // Takes over the fetched progress, which can include newly unlocked difficulties.
    void SetUnlockInfo(const std::vector<int>& levels, const std::vector<int>& stars);

    // The highest unlocked difficulty that the table still contains.
    int GetCurrentMaxDifficulty() const;

    // GetDifficultyLevel returns the highest unlocked level, or -1. GetStarCount returns the player's wins at it.
    int GetDifficultyLevel(int difficulty) const;
    int GetStarCount(int difficulty) const;

    // The player's wins at `level`, and the wins needed to unlock the next level.
    std::pair<int, int> GetStarCount(int difficulty, int level) const;

    void UnpackDifficultyChange(const DifficultyChange& change);

    // Call it when a match at `level` unlocks the next one. Throws std::invalid_argument if the difficulty is locked.
    void OnUnlockNewLevel(int difficulty, int level);

    // The difficulty and level that are selected at first. Call RememberSelection only for a level that the player has
    // chosen, not for that of a room or saved run.
    int GetSelectedDifficulty() const;
    int GetSelectedLevel(int difficulty) const;
    void RememberSelection(int difficulty, int level);

    // Marks one unlocked difficulty as seen: the lowest that the player has not seen yet.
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
