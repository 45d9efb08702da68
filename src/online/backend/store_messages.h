#pragma once

#include <string>

#include "online/backend/asset_messages.h"
#include "online/backend/backend_operation.h"
#include "sim/data/rows/reward_rows.h"

// How far the device's time zone is ahead of UTC, in seconds.
struct TimeZoneQuery {
    std::optional<int> timeZoneOffset;
    RECORD(TimeZoneQuery, timeZoneOffset)
};

struct UserCommodityBoughtRecord {
    int64_t PlayerId = 0;
    int CommodityId = 0;
    int Count = 0;
    RECORD(UserCommodityBoughtRecord, PlayerId, CommodityId, Count)
};

struct UserDailyStoreItem {
    int64_t PlayerId = 0;
    int ItemId = 0;
    int ItemCount = 0;
    int Price = 0;
    PayType PriceType = PayType::Coin;
    int64_t TimeStamp = 0;
    bool Bought = false;
    RECORD(UserDailyStoreItem, PlayerId, ItemId, ItemCount, Price, PriceType, TimeStamp, Bought)
};

struct FetchCommodityListReply {
    std::vector<CommodityConfig> CommonCommodities;
    std::vector<UserCommodityBoughtRecord> BoughtCommodities;
    std::vector<UserDailyStoreItem> DailyStoreItems;
    RECORD(FetchCommodityListReply, CommonCommodities, BoughtCommodities, DailyStoreItems)
};

struct BuyCommodityQuery {
    std::optional<int> commodityId, payType;  // payType is 0 for coins, 1 for diamonds.
    RECORD(BuyCommodityQuery, commodityId, payType)
};

struct BuyDailyStoreItemQuery {
    std::optional<int> itemId;
    RECORD(BuyDailyStoreItemQuery, itemId)
};

struct BuyCommodityReply {
    std::optional<UserAssetsChange> AssetsChange;
    RECORD(BuyCommodityReply, AssetsChange)
};

struct ItemUseData {
    int Id = 0;
    int Count = 0;
    RECORD(ItemUseData, Id, Count)
};

struct UnlockTreasureBoxQuery {
    std::optional<Guid> id;
    RECORD(UnlockTreasureBoxQuery, id)
};

// How to pay for opening a treasure box. Default is free, but can't open a locked box.
ENUM(OpenTreasureBoxType, Default, Diamond, Key);

struct OpenTreasureBoxArg {
    Guid Id;
    OpenTreasureBoxType OpenType{};
    RECORD(OpenTreasureBoxArg, Id, OpenType)
};

struct OpenTreasureBoxReply {
    std::optional<UserAssetsChange> AssetsChange;
    std::vector<RewardItemData> RewardList;
    std::vector<int> ConvertList;
    RECORD(OpenTreasureBoxReply, AssetsChange, RewardList, ConvertList)
};

struct UnlockHeroQuery {
    std::optional<int> heroId;
    RECORD(UnlockHeroQuery, heroId)
};

struct UnlockHeroReply {
    std::vector<int> HeroList;  // All heroes that the player owns now.
    int CoinCount = 0;
    RECORD(UnlockHeroReply, HeroList, CoinCount)
};

struct FakePurchaseQuery {
    std::optional<std::string> iapId;
    RECORD(FakePurchaseQuery, iapId)
};

namespace UserPaymentApi {
inline constexpr auto FetchCommodityList =
    Reading<FetchCommodityListReply, TimeZoneQuery>("/UserPayment/FetchCommodityList");
inline constexpr auto BuyCommodity = Changing<BuyCommodityReply, BuyCommodityQuery>("/UserPayment/BuyCommodity");
inline constexpr auto BuyDailyStoreItem =
    Changing<BuyCommodityReply, BuyDailyStoreItemQuery>("/UserPayment/BuyDailyStoreItem");
inline constexpr auto GetUserItems = Reading<std::vector<UserItem>>("/UserPayment/GetUserItems");
inline constexpr auto GetUserCards = Reading<std::vector<UserCard>>("/UserPayment/GetUserCards");
inline constexpr auto GetUserAssets = Reading<UserAssets>("/UserPayment/GetUserAssets");
inline constexpr auto GetUserAssetsSimple = Reading<UserAssets>("/UserPayment/GetUserAssetsSimple");
inline constexpr auto UseItems = Changing<ItemChange, Nothing, std::vector<ItemUseData>>("/UserPayment/UseItems");
inline constexpr auto UnlockTreasureBox =
    Changing<int64_t, UnlockTreasureBoxQuery>("/UserPayment/UnlockTreasureBox");  // Returns the box's new OpenTime.
inline constexpr auto OpenTreasureBox =
    Changing<OpenTreasureBoxReply, Nothing, OpenTreasureBoxArg>("/UserPayment/OpenTreasureBox");
inline constexpr auto UnlockHero = Changing<UnlockHeroReply, UnlockHeroQuery>("/UserPayment/UnlockHero");
inline constexpr auto FakePurchase = Changing<bool, FakePurchaseQuery>("/UserPayment/FakePurchase");
}  // namespace UserPaymentApi

struct UpgradeCardQuery {
    std::optional<int> cardId;
    std::optional<bool> oneKey;  // Buys all levels that the player can pay for.
    RECORD(UpgradeCardQuery, cardId, oneKey)
};

struct UpgradeCardReply {
    std::optional<::CardChange> CardChange;
    int NewCoinCount = 0;
    RECORD(UpgradeCardReply, CardChange, NewCoinCount)
};

namespace UserCardApi {
inline constexpr auto UpgradeCard = Changing<UpgradeCardReply, UpgradeCardQuery>("/UserCard/UpgradeCard");
inline constexpr auto GetDailyCardPool = Reading<std::vector<int>, TimeZoneQuery>("/UserCard/GetDailyCardPool");
}  // namespace UserCardApi

struct ClaimAttachmentReply {
    std::optional<TakeRewardResult> Result;
    RECORD(ClaimAttachmentReply, Result)
};

// Grants the attachments of all accepted mails.
namespace MailBoxApi {
inline constexpr auto ClaimAttachments = Changing<ClaimAttachmentReply>("/MailBox/ClaimAttachments");
}

// Grants all unclaimed gifts of the codes that the player has redeemed.
namespace GiftCodeApi {
inline constexpr auto ClaimAttachments = Changing<ClaimAttachmentReply>("/GiftCode/ClaimAttachments");
}
