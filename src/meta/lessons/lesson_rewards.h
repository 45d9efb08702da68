#pragma once

#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/error_kind.h"

class GameMapManager;
class Preferences;

// What a player has earned by lessons of the story. If the server does not pay a reward at once, the claim is repeated
// until the server pays or refuses it for good, even after a restart.
class LessonRewards : public Owner {
public:
    // The signed-in player's rewards; null if nobody is signed in.
    static LessonRewards* Of(Scope& scope);
    explicit LessonRewards(Scope& account);

    // Notes the reward of a passed lesson until it is claimed, unless the player has had it before.
    void Earn(int storyMap);

    // Returns REWARD_CLAIMED if the player has had the reward before.
    Task<ErrorKind> Claim(int storyMap);
    Task<> ClaimAll();  // Claims all waiting rewards.

private:
    std::string WaitingKey(int storyMap) const;

    Scope& _account;
    Preferences& _preferences;
    GameMapManager& _story;
    bool _isClaimingAll = false;
};
