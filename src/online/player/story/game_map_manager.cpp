/*
 * Turns the server's list of passed story maps into a table of unlock states and tells listeners
 * when it changes. A fetch and a successful reward claim both end in InitStoryMapUnlockState,
 * which rebuilds the table from the whole list. Lookups read that table, and an id without an
 * entry counts as locked.
 */
#include "online/player/story/game_map_manager.h"

#include <algorithm>
#include <utility>

#include "online/backend/game_client.h"
#include "online/platform/kit/log/analytics.h"
#include "online/player/calls/account_calls.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"

GameMapManager::GameMapManager(Scope& account)
    : _account(account),
      _tables(account.Need<Configurator>()),
      _calls(account.Get<AccountCalls>()),
      _analytics(account.Need<Analytics>()) {
    _calls.KeepFresh([this] { return FetchDataFromServer(); });
}

Task<bool> GameMapManager::FetchDataFromServer() {
    const auto played = co_await _calls.Fetch(Hints::Hidden, &GameClient::GetUserStoryMapPlayedInfoAsync);
    if (!played.Succeeded()) co_return false;
    InitStoryMapUnlockState(played.reply);
    co_return true;
}

StoryMapUnlockState GameMapManager::GetStoryMapUnlockState(int storyMapId) const {
    const auto known = _states.find(storyMapId);
    return known == _states.end() ? StoryMapUnlockState::NotUnlock : known->second;
}

// The first map can always be played.
void GameMapManager::InitStoryMapUnlockState(std::vector<int> played) {
    _played = std::move(played);
    _states = {{0, StoryMapUnlockState::CanPlay}};
    for (int id : _played) {
        _states[id] = StoryMapUnlockState::Passed;
        const StoryMapConfig* map = _tables.Get<StoryMapConfig>().At(id);
        // A passed id without a table row stays Passed but opens no further maps.
        if (!map) continue;
        // A new entry starts as NotUnlock, so the larger value is CanPlay. If maps 1 and 2 are
        // passed and 1 leads to 2, map 2 ends as Passed in either order.
        for (int next : map->next_list) _states[next] = std::max(_states[next], StoryMapUnlockState::CanPlay);
    }
    OnStatesChanged.Raise();
}

Task<CallOutcome<OnStoreMapReward>> GameMapManager::ClaimRewardWithoutScore(int storyMapId) {
    using Key = UserRemoteDataUtils::Key;
    const auto claimed =
        co_await _calls.Change(Hints::Shown, &GameClient::ClaimStoryMapRewardWithoutScoreAsync, storyMapId);
    if (!claimed.Succeeded()) co_return claimed;
    _calls.Doubt();  // Fetches the player's new assets, which are not in the reply.
    std::vector<int> played = _played;
    played.push_back(storyMapId);
    InitStoryMapUnlockState(std::move(played));
    auto& remote = _account.Need<UserRemoteDataUtils>();
    // Claiming an earlier map must not lower the stored level: with 7 stored, claiming map 3
    // leaves 7.
    remote.SetInt(Key::MAX_STORY_LEVEL, std::max(remote.GetInt(Key::MAX_STORY_LEVEL), storyMapId));
    _analytics.SetUserProperty("user_max_story_mode_level", storyMapId);
    co_return claimed;
}

bool IsEndlessMap(const Configurator& tables, int mapId) {
    const MapConfig* map = tables.Get<MapConfig>().At(mapId);
    return map && map->endless;
}
