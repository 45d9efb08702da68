#include "meta/screens/progress/tab_achievement_item.h"

#include <fmt/format.h>

#include "engine/text/rich_text.h"
#include "online/player/calls/user_remote_data_utils.h"
#include "online/player/match_player.h"
#include "online/player/progress/achievement_manager.h"
#include "sim/data/localization.h"
#include "view/ui/framework/screens/double_tap_guard.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/hints/hint_view.h"

void TabAchievementItem::Started() {
    if (const Ref<UIAnimation> animation = GetObject().Get<UIAnimation>()) animation->PlayBornAnimation();
}

void TabAchievementItem::Init(AchievementData data) {
    _achievementData = std::move(data);
    Refresh();
}

const UserAchievement* TabAchievementItem::State() const {
    const auto* achievements = PlayerScope(GetScope()).Find<AchievementManager>();
    return achievements && _achievementData.Config ? _achievementData.Find(*achievements) : nullptr;
}

bool TabAchievementItem::CheckClaimable() const {
    const UserAchievement* state = State();
    return state && IsClaimable(state, *_achievementData.Config);
}

void TabAchievementItem::Refresh() {
    const UserAchievement* state = State();
    _emptyButton->GetObject().SetActive(!state);
    _iconNode->GetObject().SetActive(state);
    TaskButton->GetObject().SetActive(state);
    if (!_achievementData.Config) return;

    IconNode node = _achievementData.MakeIconNode(GetScope());
    const AchievementConfig& row = *_achievementData.Config;
    const auto& texts = GetScope().Need<Localization>();
    const std::string feat = texts.GetLocalizedStr("achievement_" + row.key, {node.name});
    if (!state) {
        // Names the target as long as matches do not count yet, because the player may already have met it in one of
        // them.
        whyLocked->SetText(IsCounting() ? texts.GetLocalizedStr("achievement_unknown")
                                        : feat + '\n' + texts.GetLocalizedStr("achievement_not_counted"));
        return shape->SetSprite(node.icon);
    }
    const auto [progress, need] = GetProgressAndTarget(*state, row);
    const char* notCounted = progress > 0 ? "achievement_first_wins" : "achievement_not_counted";
    _taskText->SetText(IsCounting() ? feat : feat + '\n' + texts.GetLocalizedStr(notCounted));
    _iconNode->Init(std::move(node));
    _progressBar->SetProgress(float(progress) / float(need));
    _progressText->SetText(fmt::format("{}/{}", std::min(progress, need), need));
    const size_t stage = std::min(size_t(state->CurrentIndex), row.exp_list.size() - 1);
    _expCountText->SetText(fmt::format("{}+{}", Miscs::ToSpriteName("exp"), row.exp_list[stage]));
    _receiveHolder->SetActive(CheckClaimable());
    done->SetActive(state->Received);
}

void TabAchievementItem::OnClickReward() {
    const UserAchievement* state = State();
    if (!state) return;
    if (state->Received) return HintView::ShowHint(GetScope(), "该奖励已被领取！");
    if (!CheckClaimable())
        return HintView::ShowHint(GetScope(), IsCounting() ? "完成任务后即可领取该奖励！" : "achievement_not_counted");
    Claim();
}

void TabAchievementItem::OnClickEmpty() {
    HintView::ShowHint(GetScope(), IsCounting() ? "发现后即可解锁该任务！" : "achievement_not_counted");
}

// Matches count towards achievements from the third win on.
bool TabAchievementItem::IsCounting() const {
    constexpr int WinsBefore = 2;
    return PlayerScope(GetScope()).Need<UserRemoteDataUtils>().GetInt(UserRemoteDataUtils::Key::GAME_WIN_COUNT) >
           WinsBefore;
}

Task<> TabAchievementItem::Claim() {
    constexpr float LongestClaim = 30;  // Seconds, including the wait for earlier calls to the server.
    const Ref<TabAchievementItem> self = *this;
    const UILoadingScope loading(GetScope(), LongestClaim);
    const int config = _achievementData.Config->id;
    const std::string target = _achievementData.target;
    const bool isPaid =
        co_await PlayerScope(GetScope()).Need<AchievementManager>().GetAchievementReward(config, target);
    if (!isPaid || !self || _achievementData.Config->id != config || _achievementData.target != target) co_return;
    _completeUIParticle->Play();
    TaskButton->GetObject().Get<DoubleTapGuard>()->Arm();  // The second tap of a double tap would hit the next stage.
}
