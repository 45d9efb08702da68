#include "online/player/rewards/treasure_boxes.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/files/preferences.h"
#include "engine/random/random.h"
#include "online/accounts/session/player_key.h"
#include "online/backend/game_client_event.h"
#include "online/backend/server_time_manager.h"
#include "online/backend/user_payment_client.h"
#include "online/platform/bridge/notification_helper.h"
#include "online/player/assets/asset_analytics.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/calls/account_calls.h"
#include "sim/core/consts.h"
#include "sim/data/lookups/score_lookups.h"

namespace {

struct OpenBox {
    std::string box_type;
    std::vector<RewardEntry> rewards_oa;
    int open_type = 0;
    RECORD(OpenBox, box_type, rewards_oa, open_type)
};

// An opened treasure box as the preferences store it.
struct OpenTreasureBoxCache {
    int Quality = 0;
    RawJson ItemList;
    RECORD(OpenTreasureBoxCache, Quality, ItemList)
};

GeneralReward ToGeneralReward(const std::vector<RewardItemData>& rewards) {
    GeneralReward reward;
    for (const RewardItemData& item : rewards) {
        reward.ItemList.push_back(item.Id);
        reward.CountList.push_back(item.Count);
    }
    return reward;
}

}  // namespace

TreasureBoxes::TreasureBoxes(Scope& account)
    : _account(account),
      _tables(account.Need<Configurator>()),
      _time(account.Need<ServerTimeManager>()),
      _calls(account.Get<AccountCalls>()),
      _analytics(account.Need<Analytics>()),
      _notifications(account.Need<NotificationHelper>()),
      _preferences(account.Need<Preferences>()),
      _assets(account.Get<GamePaymentManager>()) {
    account.Get<GameClientEvent>().OnTreasureBoxChanged.Listen(*this, [this] { RefreshOpenBoxNotification(); });
}

void TreasureBoxes::RefreshOpenBoxNotification() {
    const auto slots = GetAllSlotTreasureBoxes();
    for (int slot = 0; slot < std::ssize(slots); ++slot) {
        const auto& box = slots[size_t(slot)];
        _notifications.RemoveOpenboxNotification(slot);
        if (box && box->IsUnlocking()) _notifications.GenerateOpenboxNotification(slot, GetUnlockLeftTime(*box));
    }
}

std::vector<std::optional<TreasureBoxItemData>> TreasureBoxes::GetAllSlotTreasureBoxes() const {
    std::vector<std::optional<TreasureBoxItemData>> slots(size_t(_tables.GetParameters().TREASURE_BOX_SLOT_COUNT));
    for (const TreasureBoxItemData& box : _assets.TreasureBoxList()) {
        if (size_t(box.SlotIndex) < slots.size()) slots[size_t(box.SlotIndex)] = box;
    }
    return slots;
}

bool TreasureBoxes::IsTreasureBoxSlotFull() const {
    return std::ranges::all_of(GetAllSlotTreasureBoxes(), [](const auto& box) { return box.has_value(); });
}

bool TreasureBoxes::IsThereAnyUnlockingTreasureBox() const {
    return std::ranges::any_of(_assets.TreasureBoxList(), [this](const TreasureBoxItemData& box) {
        return box.IsUnlocking() && GetUnlockLeftTime(box) > 0;
    });
}

int TreasureBoxes::GetUnlockLeftTime(const TreasureBoxItemData& box) const {
    const auto* config = _tables.Get<TreasureBoxConfig>().At(box.ItemId);
    return config ? int(::GetUnlockLeftTime(*config, box.OpenTime, _time.GetCurrentTimeStamp())) : 0;
}

int TreasureBoxes::GetCostDiamond(const TreasureBoxItemData& box) const {
    return GetCostDiamondByLeftTime(_tables.GetParameters(), GetUnlockLeftTime(box));
}

Task<bool> TreasureBoxes::UnlockTreasureBox(Guid id) {
    const auto unlocked = co_await _calls.Change(Hints::Shown, &UserPaymentClient::UnlockTreasureBoxAsync, id);
    if (!unlocked.Succeeded()) co_return false;
    _assets.SetBoxOpenTime(id, unlocked.reply);
    co_return true;
}

Task<std::optional<OpenedTreasureBox>> TreasureBoxes::OpenTreasureBox(Guid id, OpenTreasureBoxType openType) {
    const std::optional<TreasureBoxItemData> owned = _assets.GetTreasureBoxById(id);
    const std::optional<TreasureBoxItemData> box = owned ? owned : GetUnansweredBox();
    if (!box || box->Id != id) co_return std::nullopt;
    if (!owned || owned->SlotIndex < 0) _notOpened.insert(id);
    _preferences.SetString(UnansweredKey(),
                           WriteJson(UserTreasureBox{.Id = id, .ItemId = box->ItemId, .StarCount = box->StarCount}));
    const int oldCoin = _assets.Coin(), oldDiamond = _assets.Diamond();
    const OpenTreasureBoxArg which{id, openType};
    const Hints hints = owned ? Hints::Shown : Hints::Hidden;
    const auto reply = co_await _calls.Change(hints, &UserPaymentClient::OpenTreasureBoxAsync, which);
    if (reply.error != ErrorKind::TEMPORARY_UNAVAILABLE) _preferences.Erase(UnansweredKey());
    if (!reply.Succeeded() || !_assets.UnpackAssetChange(reply.reply.AssetsChange)) co_return std::nullopt;
    if (_assets.GetTreasureBoxById(id)) _calls.Doubt();  // Another device has opened the box.

    OpenedTreasureBox opened{reply.reply.RewardList};
    opened.itemId = box->ItemId;
    AddQualitySteps(opened, *box);
    KeepResult(opened);
    if (const int gained = _assets.Coin() - oldCoin; gained != 0)
        TrackAssetChange(_analytics, {"open_treasure_box", "coin", gained});
    if (const int gained = _assets.Diamond() - oldDiamond; gained != 0)
        TrackAssetChange(_analytics, {"open_treasure_box", "diamond", gained});
    if (const ItemConfig* item = _tables.Get<ItemConfig>().At(box->ItemId)) {
        const auto rewards = RewardEntries(_tables, ToGeneralReward(opened.rewards));
        _analytics.Track("open_box", OpenBox{item->detailed_key, rewards, int(openType)});
    }
    co_return opened;
}

std::string TreasureBoxes::ResultKey() const { return PlayerKey(_account, Consts::OpenTreasureBoxCacheKey); }

std::string TreasureBoxes::UnansweredKey() const { return ResultKey() + "_UNANSWERED"; }

std::optional<TreasureBoxItemData> TreasureBoxes::GetUnansweredBox() const {
    const std::string text = _preferences.GetString(UnansweredKey());
    if (text.empty()) return std::nullopt;
    try {
        UserTreasureBox box;
        ReadJson(text, box);
        return UserItemParser::ToTreasureBoxItemData(box);
    } catch (const JsonError& error) {
        LogWarning("Which box has stayed without an answer cannot be read: {}", error.what());
        return std::nullopt;
    }
}

void TreasureBoxes::KeepResult(const OpenedTreasureBox& opened) {
    const OpenTreasureBoxCache cache = {opened.startQuality, {WriteJson(opened.rewards, BackendJson)}};
    _preferences.SetString(ResultKey(), WriteJson(cache, PlainJson));
}

std::optional<OpenedTreasureBox> TreasureBoxes::GetUnseenResult() {
    const std::string text = _preferences.GetString(ResultKey());
    if (text.empty()) return std::nullopt;
    try {
        OpenTreasureBoxCache cache;
        ReadJson(text, cache, PlainJson);
        OpenedTreasureBox opened{.startQuality = cache.Quality};
        ReadJson(cache.ItemList.json, opened.rewards, BackendJson);
        return opened;
    } catch (const JsonError& error) {
        LogWarning("What a box has brought cannot be read: {}", error.what());
        OnResultSeen();
        return std::nullopt;
    }
}

void TreasureBoxes::OnResultSeen() { _preferences.Erase(ResultKey()); }

std::optional<Guid> TreasureBoxes::GetBoxToOpenUnasked() const {
    if (!_calls.MayChange()) return std::nullopt;
    const auto unanswered = GetUnansweredBox();
    if (unanswered && !_assets.GetTreasureBoxById(unanswered->Id) && !_notOpened.contains(unanswered->Id))
        return unanswered->Id;
    for (const TreasureBoxItemData& box : _assets.TreasureBoxList()) {
        if (box.SlotIndex < 0 && !_notOpened.contains(box.Id)) return box.Id;
    }
    return std::nullopt;
}

void TreasureBoxes::AddQualitySteps(OpenedTreasureBox& opened, const TreasureBoxItemData& box) const {
    const ItemConfig* item = _tables.Get<ItemConfig>().At(box.ItemId);
    if (!item) return;
    const int quality = int(item->quality);
    opened.startQuality = quality;
    const ExploreBoxConfig* explored = box.StarCount < 0 ? nullptr : GetExploreBoxConfigByCount(_tables, box.StarCount);
    if (!explored) return;

    const int taps = explored->convert_time;
    opened.startQuality = std::max(0, quality - taps);
    const std::vector<int>& boxes = _tables.GetParameters().EXPLORE_EVENT_QUALITY_BOX_LIST;
    int shown = opened.startQuality;
    for (int tapsLeft = taps; tapsLeft > 0; --tapsLeft) {
        if (Random().Int(0, tapsLeft) < quality - shown) ++shown;  // Chooses at random which taps improve the box.
        const bool isItself = shown == quality || size_t(shown) >= boxes.size();
        opened.qualityUpgradeList.push_back(isItself ? box.ItemId : boxes[size_t(shown)]);
    }
}
