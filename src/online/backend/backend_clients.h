/*
 * Gives the backend's operations typed methods, grouped by controller. A method picks its
 * operation constant, hands over its arguments as a query in braces or as a body, and returns the
 * task that Call makes; the path, HTTP method and reply type come from the constant. The clients
 * add no fields to ServiceClient and neither check arguments nor keep replies, so validation,
 * caching and the order of calls are up to the caller.
 */
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "online/backend/division_messages.h"
#include "online/backend/game_messages.h"
#include "online/services/service_client.h"

// The clients of the game's backend, one for each of its controllers. The app's scope has them once
// PandrelService::AddArdentideIntegration has run. An argument that has no value is not sent. Whoever wants to cancel a
// call makes it with Call itself.

struct BackendClient : ServiceClient {
    // Without a `baseUrl` it calls the server that all services share.
    explicit BackendClient(HttpClient& http, std::string baseUrl = "")
        : ServiceClient(std::move(baseUrl), http, {"Pandrel.Services.Ardentide", BackendJson}) {}
};

// Requests with arguments take a whole struct as the body here, instead of separate query values.
// The two ById methods accept the same struct and differ only in the operation they call.
struct UserInfoClient : BackendClient {
    using BackendClient::BackendClient;
    auto FetchUserInfoAsync() const { return Call(UserInfoApi::FetchUserInfo); }
    auto GetUserInfoDetailedByIdAsync(const GetUserInfoArg& body) const {
        return Call(UserInfoApi::GetUserInfoDetailedById, body);
    }
    auto GetUserInfoOverallByIdAsync(const GetUserInfoArg& body) const {
        return Call(UserInfoApi::GetUserInfoOverallById, body);
    }
    auto AddUserInfoAsync(const AddUserInfoArg& body) const { return Call(UserInfoApi::AddUserInfo, body); }
    auto ChangeSignatureAsync(const ChangeSignatureArg& body) const { return Call(UserInfoApi::ChangeSignature, body); }
    auto ChangeUserNameAsync(const ChangeUserNameArg& body) const { return Call(UserInfoApi::ChangeUserName, body); }
    auto ChangeUserIconAsync(const ChangeUserIconArg& body) const { return Call(UserInfoApi::ChangeUserIcon, body); }
};

struct UserLevelClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetUserLevelInfoAsync() const { return Call(UserLevelApi::GetUserLevelInfo); }
    // The braces build the operation's query. Claimed levels appear in UserAssets::RewardStatus as
    // bits: level 3 is bit 3, which has the value 8.
    auto ClaimLevelRewardAsync(std::optional<int> level) const { return Call(UserLevelApi::ClaimLevelReward, {level}); }
};

// Both setters take text, even the one for int data, so the caller must turn the values into a
// string first.
struct UserCustomDataClient : BackendClient {
    using BackendClient::BackendClient;
    auto SetUserIntDataAsync(std::optional<std::string> userData) const {
        // Moved, because the parameter is this method's own copy and is not used again.
        return Call(UserCustomDataApi::SetUserIntData, {std::move(userData)});
    }
    auto SetUserStringDataAsync(std::optional<std::string> userData) const {
        return Call(UserCustomDataApi::SetUserStringData, {std::move(userData)});
    }
    auto FetchUserDataAsync() const { return Call(UserCustomDataApi::FetchUserData); }
};

// The group ranking and both top 50 lists share one reply type, GetUserDivisionGroupInfoResponse,
// so the same code can read all three.
struct DivisionClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetUserDivisionInfoAsync() const { return Call(DivisionApi::GetUserDivisionInfo); }
    auto GetUserRankInfoAsync() const { return Call(DivisionApi::GetUserRankInfo); }
    auto GetUserDivisionGroupAsync() const { return Call(DivisionApi::GetUserDivisionGroup); }
    auto GetTotalRankTop50Async() const { return Call(DivisionApi::GetTotalRankTop50); }
    auto GetEndlessRankTop50Async() const { return Call(DivisionApi::GetEndlessRankTop50); }
    // Despite its name, this operation is declared as Changing, so it is not marked as repeatable
    // like the other five.
    auto CheckDivisionRewardAsync() const { return Call(DivisionApi::CheckDivisionReward); }
};

// For whoever keeps a server: the game has none.
struct RefreshDivisionScoreClient : BackendClient {
    using BackendClient::BackendClient;
    // The operation is a GET, unlike those built by Reading and Changing, and it is not marked as
    // repeatable either.
    auto RefreshDivisionAsync() const { return Call(RefreshDivisionScoreApi::RefreshDivision); }
};

// Covers buying as well as reading and using what the player owns. The methods do not update a
// local copy of the belongings; the caller has to apply the reply.
struct UserPaymentClient : BackendClient {
    using BackendClient::BackendClient;
    auto FetchCommodityListAsync(std::optional<int> timeZoneOffset) const {
        return Call(UserPaymentApi::FetchCommodityList, {timeZoneOffset});
    }
    // Both arguments are optional ints and go into the query by position, so swapping them would
    // still compile.
    auto BuyCommodityAsync(std::optional<int> commodityId, std::optional<int> payType) const {
        return Call(UserPaymentApi::BuyCommodity, {commodityId, payType});
    }
    auto BuyDailyStoreItemAsync(std::optional<int> itemId) const {
        return Call(UserPaymentApi::BuyDailyStoreItem, {itemId});
    }
    auto GetUserItemsAsync() const { return Call(UserPaymentApi::GetUserItems); }
    auto GetUserCardsAsync() const { return Call(UserPaymentApi::GetUserCards); }
    auto GetUserAssetsAsync() const { return Call(UserPaymentApi::GetUserAssets); }
    auto GetUserAssetsSimpleAsync() const { return Call(UserPaymentApi::GetUserAssetsSimple); }
    // Sends a list as the body, so one call can use several items.
    auto UseItemsAsync(const std::vector<ItemUseData>& body) const { return Call(UserPaymentApi::UseItems, body); }
    // `id` is the Guid of a single box, as in UserTreasureBox::Id. ItemId would not do, because
    // two boxes can share it.
    auto UnlockTreasureBoxAsync(std::optional<Guid> id) const { return Call(UserPaymentApi::UnlockTreasureBox, {id}); }
    auto OpenTreasureBoxAsync(const OpenTreasureBoxArg& body) const {
        return Call(UserPaymentApi::OpenTreasureBox, body);
    }
    auto UnlockHeroAsync(std::optional<int> heroId) const { return Call(UserPaymentApi::UnlockHero, {heroId}); }
    auto FakePurchaseAsync(std::optional<std::string> iapId) const {
        return Call(UserPaymentApi::FakePurchase, {std::move(iapId)});
    }
};

struct UserCardClient : BackendClient {
    using BackendClient::BackendClient;
    // `cardId` is the card's id in the table of items. An empty `oneKey` is left out, whereas
    // false is sent.
    auto UpgradeCardAsync(std::optional<int> cardId, std::optional<bool> oneKey) const {
        return Call(UserCardApi::UpgradeCard, {cardId, oneKey});
    }
    auto GetDailyCardPoolAsync(std::optional<int> timeZoneOffset) const {
        return Call(UserCardApi::GetDailyCardPool, {timeZoneOffset});
    }
};

struct MailBoxClient : BackendClient {
    using BackendClient::BackendClient;
    // Takes no argument, so a caller cannot choose single attachments.
    auto ClaimAttachmentsAsync() const { return Call(MailBoxApi::ClaimAttachments); }
};

// Claims what exchanged codes have given; GiftCode::V1::GiftCodeClient exchanges them.
struct GiftCodeClient : BackendClient {
    using BackendClient::BackendClient;
    // Shares its name with MailBoxClient's method but calls another operation, so the type of the
    // client decides what is claimed.
    auto ClaimAttachmentsAsync() const { return Call(GiftCodeApi::ClaimAttachments); }
};

struct AchievementClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetUserAchievementsAsync() const { return Call(AchievementApi::GetUserAchievements); }
    // Fill the query in this order: the braces match values to fields by position.
    auto GetAchievementRewardAsync(std::optional<int> configId, std::optional<std::string> target) const {
        return Call(AchievementApi::GetAchievementReward, {configId, std::move(target)});
    }
};

struct TaskClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetBeginnerTaskAsync() const { return Call(TaskApi::GetBeginnerTask); }
    auto TakeTaskRewardAsync(std::optional<int> index, std::optional<int> timeZoneOffset) const {
        return Call(TaskApi::TakeTaskReward, {index, timeZoneOffset});
    }
    // Sends only the offset and no day, so the caller cannot choose the day as it chooses a task
    // by `index`.
    auto TakeDayRewardAsync(std::optional<int> timeZoneOffset) const {
        return Call(TaskApi::TakeDayReward, {timeZoneOffset});
    }
};

// The two calls differ in what they need: reading the record takes the time zone offset, while
// taking attendance takes a day index and no offset.
struct UserAttendanceClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetUserAttendanceRecordAsync(std::optional<int> timeZoneOffset) const {
        return Call(UserAttendanceApi::GetUserAttendanceRecord, {timeZoneOffset});
    }
    auto TakeAttendanceAsync(std::optional<int> dayIndex) const {
        return Call(UserAttendanceApi::TakeAttendance, {dayIndex});
    }
};

struct UserBattlePassClient : BackendClient {
    using BackendClient::BackendClient;
    auto FetchBattlePassInfoAsync() const { return Call(UserBattlePassApi::FetchBattlePassInfo); }
    // Empty differs from false or 0: {true, 3, nullopt} sends the first two values and leaves out
    // superPassLevel, while {true, 3, 0} sends all three.
    auto ClaimBattlePassRewardsAsync(std::optional<bool> firstPass, std::optional<int> passLevel,
                                     std::optional<int> superPassLevel) const {
        return Call(UserBattlePassApi::ClaimBattlePassRewards, {firstPass, passLevel, superPassLevel});
    }
};

struct GameClient : BackendClient {
    using BackendClient::BackendClient;
    // The caller must supply both the finished message and the hash; nothing is computed here.
    // OnEndlessGameEndAsync takes the same pair but calls its own operation, so choose by the kind
    // of game.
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
    // The players' ids go as a list in the body, not in the query as with the other arguments of
    // this client.
    auto MatchUserAsync(const std::vector<int64_t>& body) const { return Call(GameApi::MatchUser, body); }
    auto ReplaceSensitiveWordsAsync(std::optional<std::string> text) const {
        return Call(GameApi::ReplaceSensitiveWords, {std::move(text)});
    }
};

// Offers two ways to a game. Rooms are created or joined and then mostly addressed by their 64-bit
// id; Match, CheckMatched and CancelMatch take no argument at all. No room id is stored here, so
// the caller must keep it for the later calls.
struct GameMatchClient : BackendClient {
    using BackendClient::BackendClient;
    auto CreateRoomAsync(std::optional<bool> findable) const { return Call(GameMatchApi::CreateRoom, {findable}); }
    auto FetchOpeningRoomCountAsync() const { return Call(GameMatchApi::FetchOpeningRoomCount); }
    auto MatchOpeningRoomAsync() const { return Call(GameMatchApi::MatchOpeningRoom); }
    auto JoinRoomByIdAsync(std::optional<int64_t> roomId) const { return Call(GameMatchApi::JoinRoomById, {roomId}); }
    // Sends no room id, unlike ChangePlayerHeroAsync, so the caller cannot direct the change at a
    // particular room.
    auto ChangeGameDifficultyAsync(std::optional<int> difficulty, std::optional<int> difficultyLevel) const {
        return Call(GameMatchApi::ChangeGameDifficulty, {difficulty, difficultyLevel});
    }
    auto ExitRoomByIdAsync(std::optional<int64_t> roomId) const { return Call(GameMatchApi::ExitRoomById, {roomId}); }
    auto CheckRoomInfoAsync(std::optional<int64_t> roomId) const { return Call(GameMatchApi::CheckRoomInfo, {roomId}); }
    // Keep the order: swapped arguments would compile, because an optional int64_t converts to an
    // optional int, and a large room id would be cut.
    auto ChangePlayerHeroAsync(std::optional<int64_t> roomId, std::optional<int> heroId) const {
        return Call(GameMatchApi::ChangePlayerHero, {roomId, heroId});
    }
    auto ChangeRoomInfoAsync(const MasterSetRoomInfo& body) const { return Call(GameMatchApi::ChangeRoomInfo, body); }
    // Sends a single beat. There is no timer here, so whoever needs a steady beat must call it
    // repeatedly.
    auto HeartBeatAsync(std::optional<int64_t> roomId) const { return Call(GameMatchApi::HeartBeat, {roomId}); }
    auto CheckGamingRoomExistAsync(std::optional<int64_t> roomId) const {
        return Call(GameMatchApi::CheckGamingRoomExist, {roomId});
    }
    auto StartRoomGameAsync() const { return Call(GameMatchApi::StartRoomGame); }
    auto MatchAsync() const { return Call(GameMatchApi::Match); }
    auto CheckMatchedAsync() const { return Call(GameMatchApi::CheckMatched); }
    auto CancelMatchAsync() const { return Call(GameMatchApi::CancelMatch); }
    // Expects a player's id, not a room's. Both are 64-bit numbers, so the compiler would not
    // notice a mix-up.
    auto ReportPlayerLostBattleConnectionAsync(std::optional<int64_t> playerId) const {
        return Call(GameMatchApi::ReportPlayerLostBattleConnection, {playerId});
    }
    auto GetUserBattleInfoAsync() const { return Call(GameMatchApi::GetUserBattleInfo); }
};

// Choose the method by the unit needed, since neither converts its reply. GameClient has a
// GetTimeStampAsync too, with an operation of its own.
struct ClientVersionClient : BackendClient {
    using BackendClient::BackendClient;
    auto GetTimeStampAsync() const { return Call(ClientVersionApi::GetTimeStamp); }
    auto GetTimeStampMillisecondsAsync() const { return Call(ClientVersionApi::GetTimeStampMilliseconds); }
};

struct DeviceCollectionClient : BackendClient {
    using BackendClient::BackendClient;
    // Two texts of the same type are matched by position: first the SoC, then the GPU.
    auto GetDeviceScoreAsync(std::optional<std::string> socName, std::optional<std::string> gpuName) const {
        return Call(DeviceCollectionApi::GetDeviceScore, {std::move(socName), std::move(gpuName)});
    }
};
