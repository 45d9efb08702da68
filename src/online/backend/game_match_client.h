#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/room_messages.h"

struct GameMatchClient : BackendClient {
    using BackendClient::BackendClient;
    auto CreateRoomAsync(std::optional<bool> findable) const { return Call(GameMatchApi::CreateRoom, {findable}); }
    auto FetchOpeningRoomCountAsync() const { return Call(GameMatchApi::FetchOpeningRoomCount); }
    auto MatchOpeningRoomAsync() const { return Call(GameMatchApi::MatchOpeningRoom); }
    auto JoinRoomByIdAsync(std::optional<int64_t> roomId) const { return Call(GameMatchApi::JoinRoomById, {roomId}); }
    auto ChangeGameDifficultyAsync(std::optional<int> difficulty, std::optional<int> difficultyLevel) const {
        return Call(GameMatchApi::ChangeGameDifficulty, {difficulty, difficultyLevel});
    }
    auto ExitRoomByIdAsync(std::optional<int64_t> roomId) const { return Call(GameMatchApi::ExitRoomById, {roomId}); }
    auto CheckRoomInfoAsync(std::optional<int64_t> roomId) const { return Call(GameMatchApi::CheckRoomInfo, {roomId}); }
    auto ChangePlayerHeroAsync(std::optional<int64_t> roomId, std::optional<int> heroId) const {
        return Call(GameMatchApi::ChangePlayerHero, {roomId, heroId});
    }
    auto ChangeRoomInfoAsync(const MasterSetRoomInfo& body) const { return Call(GameMatchApi::ChangeRoomInfo, body); }
    auto HeartBeatAsync(std::optional<int64_t> roomId) const { return Call(GameMatchApi::HeartBeat, {roomId}); }
    auto CheckGamingRoomExistAsync(std::optional<int64_t> roomId) const {
        return Call(GameMatchApi::CheckGamingRoomExist, {roomId});
    }
    auto StartRoomGameAsync() const { return Call(GameMatchApi::StartRoomGame); }
    auto MatchAsync() const { return Call(GameMatchApi::Match); }
    auto CheckMatchedAsync() const { return Call(GameMatchApi::CheckMatched); }
    auto CancelMatchAsync() const { return Call(GameMatchApi::CancelMatch); }
    auto ReportPlayerLostBattleConnectionAsync(std::optional<int64_t> playerId) const {
        return Call(GameMatchApi::ReportPlayerLostBattleConnection, {playerId});
    }
    auto GetUserBattleInfoAsync() const { return Call(GameMatchApi::GetUserBattleInfo); }
};
