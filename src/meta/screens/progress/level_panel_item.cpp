#include "meta/screens/progress/level_panel_item.h"

#include <algorithm>

#include "online/player/assets/account_level.h"
#include "online/player/match_player.h"
#include "online/player/rewards/level_rewards.h"
#include "sim/data/localization.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/menu_events.h"

namespace {

UserLevelInfoReply ReachedLevel(Scope& scope) {
    const auto* account = PlayerScope(scope).Find<AccountLevel>();
    return account ? account->LevelInfo().value_or(UserLevelInfoReply()) : UserLevelInfoReply();
}

}  // namespace

void LevelPanelItem::Created() {
    cell->onClaim.Listen(*this, [this](int) { OnClaimBtnClicked(); });
}

void LevelPanelItem::Init(const UserLevelConfig& levelConfig) {
    _levelConfig = &levelConfig;
    std::vector<ItemData> items;
    for (size_t place = 0; place < std::min(levelConfig.item_list.size(), levelConfig.count_list.size()); ++place)
        items.push_back({levelConfig.item_list[place], levelConfig.count_list[place]});
    cell->Init(levelConfig.level, Progress());
    cell->ShowSlot(0, items, State());
    ClaimBtn().GetObject().SetActive(!items.empty() || levelConfig.unlock_difficulty >= 0);
    _backgroundImg->SetThemeColor(levelConfig.level % 2 == 0 ? _evenBackgroundColor : _oddBackgroundColor);
    ShowNewDifficulty();
}

void LevelPanelItem::ShowNewDifficulty() const {
    const int difficulty = _levelConfig->unlock_difficulty;
    _newDiffHolder->SetActive(difficulty >= 0);
    if (difficulty < 0) return;
    _titleText->SetKey("新挑战");
    _newDifficultyImage->SetSprite(GetScope().Need<PrefabManager>().GetDifficultyIcon(difficulty));
    _newDifficultyText->SetText(GetScope().Need<Localization>().GetDifficultyTitleByDifficulty(difficulty));
}

// Level 0 has no reward and counts as claimed.
RewardTrackCell::State LevelPanelItem::State() const {
    const auto* rewards = PlayerScope(GetScope()).Find<LevelRewards>();
    if (rewards && rewards->IsClaimable(GetLevel())) return RewardTrackCell::State::Claimable;
    return GetLevel() <= ReachedLevel(GetScope()).Level ? RewardTrackCell::State::Claimed
                                                        : RewardTrackCell::State::Locked;
}

float LevelPanelItem::Progress() const {
    const UserLevelInfoReply reached = ReachedLevel(GetScope());
    if (GetLevel() <= reached.Level) return 1;
    return GetLevel() == reached.Level + 1 ? float(reached.LevelScore) / float(std::max(_levelConfig->level_score, 1))
                                           : 0;
}

void LevelPanelItem::OnClaimBtnClicked() {
    const RewardTrackCell::State state = State();
    if (state == RewardTrackCell::State::Claimable) return void(Claim());
    if (state == RewardTrackCell::State::Locked) return HintView::ShowHint(GetScope(), "积累更多经验值以解锁该奖励");
    if (_levelConfig->unlock_difficulty < 0) return HintView::ShowHint(GetScope(), "已领取");
    MenuBus(GetScope()).Ask<SHOW_DIFFICULTY>({_levelConfig->unlock_difficulty});
}

Task<> LevelPanelItem::Claim() {
    auto& views = GetScope().Need<EUIViewManager>();
    if (views.IsWaiting()) co_return;
    const int difficulty = _levelConfig->unlock_difficulty;
    const bool isClaimed =
        co_await views.PresentReward(PlayerScope(GetScope()).Need<LevelRewards>().Claim(_levelConfig->level));
    if (!isClaimed || difficulty < 0) co_return;
    co_await views.RewardsShown();
    views.ShowTipsViewBig(GetScope().Need<Localization>().Translate("新的历练开始了！"),
                          [&views, &bus = MenuBus(GetScope()), difficulty] {
                              if (views.PanelHolder().IsActive()) bus.Ask<SHOW_DIFFICULTY>({difficulty});
                          });
}
