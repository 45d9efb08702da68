#pragma once

#include "online/backend/asset_messages.h"
#include "online/backend/backend_client.h"
#include "online/backend/backend_operation.h"
#include "online/backend/room_messages.h"

// Calls for tests. Only a server with the setting `testCalls` answers them.

struct FiltWordsArg {
    std::string Text;
    RECORD(FiltWordsArg, Text)
};

struct FiltWordsReply {
    bool Find = false;
    std::string Result;
    RECORD(FiltWordsReply, Find, Result)
};

// Creates the players with these ids, EndId included.
struct FakeUserDataArg {
    int StartId = 0, EndId = 0;
    RECORD(FakeUserDataArg, StartId, EndId)
};

struct CheckBinarySearchQuery {
    std::optional<int> timeInt;
    RECORD(CheckBinarySearchQuery, timeInt)
};

struct FakeGameEndQuery {
    std::optional<std::string> content;
    RECORD(FakeGameEndQuery, content)
};

struct GetTestItemsQuery {
    std::optional<int> userID;
    RECORD(GetTestItemsQuery, userID)
};

struct TestPlayerQuery {
    std::optional<int> playerId;
    RECORD(TestPlayerQuery, playerId)
};

struct AddTreasureBoxQuery {
    std::optional<int64_t> playerId;
    std::optional<int> itemId, starCount;
    RECORD(AddTreasureBoxQuery, playerId, itemId, starCount)
};

// If a call has an optional player id, leaving it out means the calling player.
namespace TestApi {
inline constexpr auto MakeFakeUserAssets = Changing<bool>("/Test/MakeFakeUserAssets");  // Makes the caller rich.
inline constexpr auto CheckBinarySearch =
    Reading<int, CheckBinarySearchQuery>("/Test/CheckBinarySearch");  // Returns the season at a given Unix time.
inline constexpr auto FilterWords = Reading<FiltWordsReply, Nothing, FiltWordsArg>("/Test/FilterWords");
inline constexpr auto MakeFakeUserData = Changing<bool, Nothing, FakeUserDataArg>("/Test/MakeFakeUserData");
inline constexpr auto MakeFakeGameEndMessage = Reading<std::string, FakeGameEndQuery>(
    "/Test/MakeFakeGameEndMessage");  // Turns a GameEndMessage in JSON into the query for GameApi::OnGameEnd.
inline constexpr auto GetUserItems = Reading<std::vector<UserItem>, GetTestItemsQuery>("/Test/GetUserItems");
inline constexpr auto SetUserHeroes = Changing<bool, TestPlayerQuery, std::vector<int>>("/Test/SetUserHeroes");
inline constexpr auto CreateRandomUserRank =
    Changing<int, TestPlayerQuery>("/Test/CreateRandomUserRank");  // Returns the score.
inline constexpr auto AddTreasureBox = Changing<UserTreasureBox, AddTreasureBoxQuery>("/Test/AddTreasureBox");
// Marks all seven days as attended.
inline constexpr auto MakeAttendanceData = Changing<std::string>("/Test/MakeAttendanceData");
// Enters a random score for each player into the rankings, which keep his best one.
inline constexpr auto MakeFakeRankData = Changing<std::string>("/Test/MakeFakeRankData");
inline constexpr auto CacheGetTest = Reading<RoomInfo>("/Test/CacheGetTest");  // Returns the caller's room.
}  // namespace TestApi

struct TestClient : BackendClient {
    using BackendClient::BackendClient;
    auto MakeFakeUserAssetsAsync() const { return Call(TestApi::MakeFakeUserAssets); }
    auto CheckBinarySearchAsync(std::optional<int> timeInt) const {
        return Call(TestApi::CheckBinarySearch, {timeInt});
    }
    auto FilterWordsAsync(const FiltWordsArg& body) const { return Call(TestApi::FilterWords, body); }
    auto MakeFakeUserDataAsync(const FakeUserDataArg& body) const { return Call(TestApi::MakeFakeUserData, body); }
    auto MakeFakeGameEndMessageAsync(std::optional<std::string> content) const {
        return Call(TestApi::MakeFakeGameEndMessage, {std::move(content)});
    }
    auto GetUserItemsAsync(std::optional<int> userID) const { return Call(TestApi::GetUserItems, {userID}); }
    auto SetUserHeroesAsync(std::optional<int> playerId, const std::vector<int>& body) const {
        return Call(TestApi::SetUserHeroes, {playerId}, body);
    }
    auto CreateRandomUserRankAsync(std::optional<int> playerId) const {
        return Call(TestApi::CreateRandomUserRank, {playerId});
    }
    auto AddTreasureBoxAsync(std::optional<int64_t> playerId, std::optional<int> itemId,
                             std::optional<int> starCount) const {
        return Call(TestApi::AddTreasureBox, {playerId, itemId, starCount});
    }
    auto MakeAttendanceDataAsync() const { return Call(TestApi::MakeAttendanceData); }
    auto MakeFakeRankDataAsync() const { return Call(TestApi::MakeFakeRankData); }
    auto CacheGetTestAsync() const { return Call(TestApi::CacheGetTest); }
};
