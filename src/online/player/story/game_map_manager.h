#pragma once

#include <map>
#include <vector>

#include "engine/task/event.h"
#include "online/backend/game_messages.h"
#include "online/backend/server_utils.h"

class AccountCalls;
class Analytics;
class Configurator;

enum class StoryMapUnlockState : int { NotUnlock, CanPlay, Passed };

class GameMapManager : public Owner {
public:
    explicit GameMapManager(Scope& account);

    Task<bool> FetchDataFromServer();
    StoryMapUnlockState GetStoryMapUnlockState(int storyMapId) const;
    Event<> OnStatesChanged;

    // Claims the reward of a map that gives no score. Fails with REWARD_CLAIMED if the player already has the reward.
    Task<CallOutcome<OnStoreMapReward>> ClaimRewardWithoutScore(int storyMapId);

    // `played` lists the maps that the player has passed, in any order.
    void InitStoryMapUnlockState(std::vector<int> played);

private:
    Scope& _account;
    const Configurator& _tables;
    AccountCalls& _calls;
    Analytics& _analytics;
    std::vector<int> _played;
    std::map<int, StoryMapUnlockState> _states;
};

bool IsEndlessMap(const Configurator& tables, int mapId);
