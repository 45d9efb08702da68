#pragma once

#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/error_kind.h"

class GameMapManager;
class Preferences;

// The rewards of passed lessons. Unanswered claims are repeated, even after a restart.
class LessonRewards : public Owner {
public:
    // The signed-in player's rewards; null if nobody is signed in.
    static LessonRewards* Of(Scope& scope);
    explicit LessonRewards(Scope& account);

    // Notes the reward of a passed lesson until it is claimed.
    void Earn(int storyMap);

    // Returns REWARD_CLAIMED if the player has had the reward before.
    Task<ErrorKind> Claim(int storyMap);
    Task<> ClaimAll();

private:
    std::string WaitingKey(int storyMap) const;

    Scope& _account;
    Preferences& _preferences;
    GameMapManager& _story;
    bool _isClaimingAll = false;
};
