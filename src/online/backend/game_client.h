#pragma once

#include <utility>

#include "online/backend/backend_client.h"
#include "online/backend/game_messages.h"

struct GameClient : BackendClient {
    using BackendClient::BackendClient;
    auto OnGameEndAsync(std::optional<std::string> message, std::optional<std::string> hash) const {
        return Call(GameApi::OnGameEnd, {std::move(message), std::move(hash)});
    }
    auto OnEndlessGameEndAsync(std::optional<std::string> message, std::optional<std::string> hash) const {
        return Call(GameApi::OnEndlessGameEnd, {std::move(message), std::move(hash)});
    }
    auto ClaimStoryMapRewardWithoutScoreAsync(std::optional<int> storyMapId) const {
        return Call(GameApi::ClaimStoryMapRewardWithoutScore, {storyMapId});
    }
    auto GetTimeStampAsync() const { return Call(GameApi::GetTimeStamp); }
    auto GetSeasonNumberAsync() const { return Call(GameApi::GetSeasonNumber); }
    auto GetUserStoryMapPlayedInfoAsync() const { return Call(GameApi::GetUserStoryMapPlayedInfo); }
    auto ReRollFreeMapAsync(std::optional<int> times) const { return Call(GameApi::ReRollFreeMap, {times}); }
    auto MatchUserAsync(const std::vector<int64_t>& body) const { return Call(GameApi::MatchUser, body); }
    auto ReplaceSensitiveWordsAsync(std::optional<std::string> text) const {
        return Call(GameApi::ReplaceSensitiveWords, {std::move(text)});
    }
};
