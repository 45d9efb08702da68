/*
 * Fetches the player's division, rank and group and the two top 50 lists, and checks for division
 * rewards. Only that last call is declared as Changing; the others are marked as repeatable.
 */
#pragma once

#include "online/backend/backend_client.h"
#include "online/backend/division_messages.h"

struct DivisionClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetUserDivisionInfoAsync() const { return Call(DivisionApi::GetUserDivisionInfo); }
    auto GetUserRankInfoAsync() const { return Call(DivisionApi::GetUserRankInfo); }
    auto GetUserDivisionGroupAsync() const { return Call(DivisionApi::GetUserDivisionGroup); }
    auto GetTotalRankTop50Async() const { return Call(DivisionApi::GetTotalRankTop50); }
    auto GetEndlessRankTop50Async() const { return Call(DivisionApi::GetEndlessRankTop50); }
    auto CheckDivisionRewardAsync() const { return Call(DivisionApi::CheckDivisionReward); }
};
