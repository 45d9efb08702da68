#include "meta/screens/progress/battle_pass_item.h"

#include <algorithm>
#include <utility>

#include "online/player/match_player.h"
#include "online/player/rewards/user_battle_pass_manager.h"
#include "sim/math/bits_utils.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

// Enlarges a reward on a tall screen, so that it fills its slot.
void FillSlot(Object& items) {
    constexpr float UsualHeight = 118, LargestScale = 1.3f;
    const float scale = std::clamp(RectTransform::Of(items).Size().y / UsualHeight, 1.0f, LargestScale);
    items.SetLocalScale({scale, scale, 1});
}

}  // namespace

void BattlePassItem::Created() {
    GetObject().Get<RewardTrackCell>()->onClaim.Listen(*this, [this](int track) { OnClaimBtnClicked(track); });
}

void BattlePassItem::Init(const BattlePassConfig& level, int expBefore, const UserBattlePassInfo& pass,
                          std::function<void()> buy) {
    _config = &level;
    _pass = pass;
    _onClickedBuyBtnCallback = std::move(buy);
    RewardTrackCell& cell = *GetObject().Get<RewardTrackCell>();
    cell.Init(level.level, float(pass.Exp - expBefore) / float(level.exp - expBefore));
    for (int track = 0; track < std::ssize(cell.slots); ++track) {
        const ItemData reward = {level.item_list.at(size_t(track)), level.count_list.at(size_t(track))};
        const bool isPaid = reward.ItemId >= 0;
        cell.slots[size_t(track)].claim->GetObject().SetActive(isPaid);
        if (!isPaid) continue;
        cell.ShowSlot(size_t(track), std::span(&reward, 1), StateOf(track));
        FillSlot(*cell.slots[size_t(track)].items);
    }
}

RewardTrackCell::State BattlePassItem::StateOf(int track) const {
    const bool isClaimed = size_t(track) < _pass.ClaimStatus.size() &&
                           BitsUtils::GetNthBits(_pass.ClaimStatus[size_t(track)], _config->level) == 1;
    if (isClaimed) return RewardTrackCell::State::Claimed;
    return _pass.Exp >= _config->exp ? RewardTrackCell::State::Claimable : RewardTrackCell::State::Locked;
}

void BattlePassItem::OnClaimBtnClicked(int track) {
    const RewardTrackCell::State state = StateOf(track);
    if (state == RewardTrackCell::State::Claimed) return HintView::ShowHint(GetScope(), "已领取");
    if (state == RewardTrackCell::State::Locked) return HintView::ShowHint(GetScope(), "积累更多经验值以解锁该奖励");
    if (track > _pass.SuperPassLevel) return _onClickedBuyBtnCallback();
    auto& passes = PlayerScope(GetScope()).Need<UserBattlePassManager>();
    GetScope().Need<EUIViewManager>().PresentReward(passes.ClaimReward(*_config, track));
}
