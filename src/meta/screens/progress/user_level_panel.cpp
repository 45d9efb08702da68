#include "meta/screens/progress/user_level_panel.h"

#include <fmt/format.h>

#include <algorithm>

#include "online/backend/game_client_event.h"
#include "online/player/assets/account_level.h"
#include "online/player/match_player.h"
#include "online/player/rewards/level_rewards.h"
#include "sim/data/tables/configurator.h"

void UserLevelPanel::OnAwake() {
    levels->SetRows(int(LevelConfigs().size()),
                    [this](int index, Object& row) { row.Get<LevelPanelItem>()->Init(LevelConfigs()[size_t(index)]); });
    ShowOwnLevel();
    if (auto* events = PlayerScope(GetScope()).Find<GameClientEvent>()) {
        events->OnUserLevelInfoChanged.Listen(*this, [this] {
            ShowOwnLevel();
            levels->Refresh();
        });
    }
}

const std::vector<UserLevelConfig>& UserLevelPanel::LevelConfigs() const {
    return GetScope().Need<Configurator>().Get<UserLevelConfig>().Rows();
}

void UserLevelPanel::ShowOwnLevel() const {
    const auto* account = PlayerScope(GetScope()).Find<AccountLevel>();
    const UserLevelInfoReply own = account ? account->LevelInfo().value_or(UserLevelInfoReply()) : UserLevelInfoReply();
    const auto* next = GetScope().Need<Configurator>().Get<UserLevelConfig>().At(own.Level + 1);
    levelText->SetKey("level_label", {std::to_string(own.Level + 1)});
    expBar->SetProgress(next ? float(own.LevelScore) / float(std::max(next->level_score, 1)) : 1);
    next ? expText->SetText(fmt::format("{} / {}", own.LevelScore, next->level_score)) : expText->SetKey("最高等级");
}

int UserLevelPanel::FindClaimable() const {
    const auto* rewards = PlayerScope(GetScope()).Find<LevelRewards>();
    const auto& rows = LevelConfigs();
    const auto found = std::ranges::find_if(
        rows, [&](const UserLevelConfig& row) { return rewards && rewards->IsClaimable(row.level); });
    return found == rows.end() ? -1 : int(found - rows.begin());
}

// Scrolls to the first level that can be claimed, or else to the level that the player has reached.
void UserLevelPanel::FocusOnLevel() const {
    constexpr float ScrollSeconds = 0.5f;
    ScrollRect& scroll = *levels->GetObject().Get<ScrollRect>();
    const float window = scroll.Viewport().Size().x, range = scroll.Range().x;
    if (range <= 0 || levels->Count() == 0) return;
    const auto* account = PlayerScope(GetScope()).Find<AccountLevel>();
    const int reached = account && account->LevelInfo() ? account->LevelInfo()->Level : 0;
    const int claimable = FindClaimable(), level = claimable < 0 ? reached : claimable;
    const float middle = scroll.Content().Size().x * (float(level) + 0.5f) / float(levels->Count());
    scroll.ScrollTo({std::clamp((middle - window / 2) / range, 0.0f, 1.0f), 0}, ScrollSeconds);
}

Ref<LevelPanelItem> UserLevelPanel::FirstClaimable(bool mayScroll) {
    const int claimable = FindClaimable();
    if (claimable < 0) return {};
    if (mayScroll) GetScope().Need<Tweens>().Complete(*levels->GetObject().Get<ScrollRect>());
    if (mayScroll && !levels->RowAt(claimable)) levels->ScrollToRow(claimable);
    const Ref<Object> row = levels->RowAt(claimable);
    return row ? row->Get<LevelPanelItem>() : Ref<LevelPanelItem>();
}
