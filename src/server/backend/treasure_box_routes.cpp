#include <algorithm>

#include "server/backend/backend_routes.h"
#include "server/backend/treasure_box_contents.h"
#include "sim/data/lookups/account_rules.h"

namespace {

struct OwnedBox {
    UserTreasureBox& box;
    const TreasureBoxConfig& config;

    bool IsUnlocking() const { return box.OpenTime != -1; }
    int64_t LeftTime(int64_t now) const { return GetUnlockLeftTime(config, box.OpenTime, now); }
};

OwnedBox FindBox(Player& player, std::optional<Guid> id) {
    std::vector<UserTreasureBox>& boxes = player.state.assets.UserTreasureBoxes;
    const auto box = std::ranges::find(boxes, id.value_or(Guid()), &UserTreasureBox::Id);
    if (box == boxes.end()) throw Refusal(ErrorKind::ITEM_NOT_ENOUGH, "there is no such box");
    const auto* config = player.tables.Get<TreasureBoxConfig>().At(box->ItemId);
    if (!config) throw Refusal(ErrorKind::INVALID_CONFIG, "the box has no row");
    return {*box, *config};
}

int64_t UnlockTreasureBox(Player& player, const UnlockTreasureBoxQuery& which) {
    const OwnedBox wanted = FindBox(player, which.id);
    if (wanted.box.SlotIndex < 0) throw Refusal(ErrorKind::INVALID_ARGUMENT, "this box opens at once");
    if (wanted.IsUnlocking()) throw Refusal(ErrorKind::TREASURE_BOX_ALREADY_OPENING, "it unlocks already");
    for (const UserTreasureBox& other : player.state.assets.UserTreasureBoxes) {
        if (other.OpenTime != -1 && FindBox(player, other.Id).LeftTime(player.now) > 0)
            throw Refusal(ErrorKind::OTHER_TREASURE_BOX_OPENING, "another box is unlocking");
    }
    return wanted.box.OpenTime = player.now;
}

void PayForOpening(Player& player, const OwnedBox& owned, OpenTreasureBoxType way) {
    const int64_t left = owned.LeftTime(player.now);
    switch (way) {
        case OpenTreasureBoxType::Default:
            if (owned.box.SlotIndex < 0 || owned.config.need_time == 0) return;
            if (!owned.IsUnlocking()) throw Refusal(ErrorKind::TREASURE_BOX_NOT_UNLOCK, "the box is locked");
            if (left > 0) throw Refusal(ErrorKind::TREASURE_BOX_NOT_TIME_YET, "the box is still unlocking");
            return;
        case OpenTreasureBoxType::Diamond:
            return player.assets.Pay(PayType::Diamond, GetCostDiamondByLeftTime(player.tables.GetParameters(), left));
        case OpenTreasureBoxType::Key:
            if (owned.config.key_to_open < 0) throw Refusal(ErrorKind::CANNOT_OPEN_BOX_BY_KEY, "no key fits this box");
            if (!player.assets.Has(owned.config.key_to_open))
                throw Refusal(ErrorKind::NO_KEY_TO_OPEN_BOX, "there is no key");
            return player.assets.TakeItem(owned.config.key_to_open, 1);
    }
    throw Refusal(ErrorKind::INVALID_ARGUMENT, "there is no such way to open a box");
}

OpenTreasureBoxReply OpenTreasureBox(Player& player, const OpenTreasureBoxArg& which) {
    LastOpenedBox& last = player.state.lastOpenedBox;
    if (!last.rewards.empty() && which.Id == last.id) return {player.assets.Change(), last.rewards, {}};
    const OwnedBox owned = FindBox(player, which.Id);
    PayForOpening(player, owned, which.OpenType);
    const std::vector<RewardItemData> rewards =
        DrawTreasureBox(player.tables, owned.config, player.assets, player.random);
    player.assets.TakeBox(which.Id);
    for (const RewardItemData& reward : rewards) player.assets.Grant(reward.Id, reward.Count);
    last = {which.Id, rewards};
    return {player.assets.Change(), rewards, {}};
}

}  // namespace

void AddTreasureBoxRoutes(BackendRoutes& backend) {
    backend.Add(UserPaymentApi::UnlockTreasureBox, UnlockTreasureBox);
    backend.Add(UserPaymentApi::OpenTreasureBox, OpenTreasureBox);
}
