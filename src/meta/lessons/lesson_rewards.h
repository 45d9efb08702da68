#pragma once

#include <string>

#include "engine/base/scope.h"
#include "engine/task/task.h"
#include "online/backend/error_kind.h"

class GameMapManager;
class Preferences;

// What a player has earned by lessons of the story. A claim is repeated, even after a restart, until the server pays
// the reward or refuses it for good.
class LessonRewards : public Owner {
public:
    // The signed-in player's rewards; null if nobody is signed in.
    static LessonRewards* Of(Scope& scope);
    explicit LessonRewards(Scope& account);

    // Notes the reward of a passed lesson until it is claimed, unless the player has had it before.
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
