#pragma once

#include <map>

#include "online/backend/game_messages.h"
#include "online/backend/server_utils.h"

class AccountCalls;
class Analytics;
class Configurator;

enum class StoryMapUnlockState : int { NotUnlock, CanPlay, Passed };

// How far the signed-in player has come with the story maps.
class GameMapManager : public Owner {
public:
    explicit GameMapManager(Scope& account);

    Task<bool> FetchDataFromServer();
    StoryMapUnlockState GetStoryMapUnlockState(int storyMapId) const;

    // For one that counts no score, as a lesson. REWARD_CLAIMED when he has had it before.
    Task<CallOutcome<OnStoreMapReward>> ClaimRewardWithoutScore(int storyMapId);

private:
    void InitStoryMapUnlockState(const std::vector<int>& played);

    Scope& _account;
    const Configurator& _tables;
    AccountCalls& _calls;
    Analytics& _analytics;
    std::map<int, StoryMapUnlockState> _states;
};

bool IsEndlessMap(const Configurator& tables, int mapId);
