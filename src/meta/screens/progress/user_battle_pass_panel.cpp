#include "meta/screens/progress/user_battle_pass_panel.h"

#include <cmath>
#include <utility>

#include "meta/screens/progress/battle_pass_item.h"
#include "online/backend/game_client_event.h"
#include "online/backend/server_time_manager.h"
#include "online/player/match_player.h"
#include "online/player/rewards/user_battle_pass_manager.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/account_rules.h"
#include "sim/data/lookups/row_lookups.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

enum PassTab { FirstPassTab, SeasonPassTab };

}  // namespace

void UserBattlePassPanel::OnAwake() {
    Scope& player = PlayerScope(GetScope());
    auto* passes = player.Find<UserBattlePassManager>();
    if (!passes) return notice->ShowEmpty("list_no_account");
    for (const PassNode& node : _switchList) {
        _dockerGroup.RegisterHandle(*node.TriggerButton);
        const bool isFirst = &node == &_switchList[FirstPassTab];
        node.buy->onClick.Listen(*this, [this, isFirst] { Buy(isFirst); });
    }
    _dockerGroup.OnDockerIndexChanged.Listen(*this, [this](int index) { OnSwitchTab(index); });
    player.Need<GameClientEvent>().OnUserBattlePassInfoChanged.Listen(*this, [this] { RefreshPanelData(); });
    LeftTimeText->Follow([this] { return LeftTime(); });
    _dockerGroup.SetCurrentSelectIndex(passes->IsSeasonPassUnlocked() ? SeasonPassTab : FirstPassTab);
    passes->ReportVisit();
    if (!passes->BattlePassInfo()) notice->Await([passes] { return passes->FetchUserBattlePassInfo(); });
}

void UserBattlePassPanel::OnSwitchTab(int index) {
    const auto& passes = PlayerScope(GetScope()).Need<UserBattlePassManager>();
    if (index == SeasonPassTab && !passes.IsSeasonPassUnlocked()) {
        HintView::ShowHint(GetScope(), passes.IsFirstPassComplete() ? "请开启赛季战令！" : "完成新手战令后解锁");
        return _dockerGroup.SetCurrentSelectIndex(FirstPassTab);
    }
    RefreshPanelData();
}

void UserBattlePassPanel::RefreshPanelData() {
    const auto& passes = PlayerScope(GetScope()).Need<UserBattlePassManager>();
    const int shown = _dockerGroup.GetCurrentSelectIndex();
    const bool isKnown = passes.BattlePassInfo().has_value();
    for (int tab : {FirstPassTab, SeasonPassTab})
        _switchList[size_t(tab)].Transform->SetActive(isKnown && tab == shown);
    if (!isKnown) return;
    notice->Hide();
    _switchList[FirstPassTab].RedPoint->SetDot(passes.GetFirstFirstPassNotClaimedLevel() >= 0);
    _switchList[SeasonPassTab].RedPoint->SetDot(passes.GetFirstBattlePassNotClaimedLevel() >= 0);
    _unlockBattlePassButton->GetObject().SetActive(passes.IsFirstPassComplete() && !passes.IsSeasonPassUnlocked());
    ShowLevels(shown == FirstPassTab);
}

void UserBattlePassPanel::ShowLevels(bool firstPass) {
    const auto& tables = GetScope().Need<Configurator>();
    const FetchBattlePassInfoResult& info = *PlayerScope(GetScope()).Need<UserBattlePassManager>().BattlePassInfo();
    const UserBattlePassInfo pass = (firstPass ? info.FirstPass : info.BattlePass).value_or(UserBattlePassInfo());
    const auto levels = firstPass ? GetFirstPassConfig(tables) : GetBattlePassConfig(tables, pass.PassId);
    const PassNode& node = _switchList[firstPass ? FirstPassTab : SeasonPassTab];
    node.buy->GetObject().SetActive(pass.SuperPassLevel < 1);
    node.bought->SetActive(pass.SuperPassLevel > 0);
    node.ScrollView->SetRows(int(levels.size()), [this, levels, pass, firstPass](int index, Object& row) {
        const int before = index > 0 ? levels[size_t(index) - 1]->exp : 0;
        row.Get<BattlePassItem>()->Init(*levels[size_t(index)], before, pass, [this, firstPass] { Buy(firstPass); });
    });
    const int passId = firstPass ? -1 : pass.PassId;
    if (std::exchange(_shownPassId, passId) == passId || levels.empty()) return;
    const Ref<ScrollRect> scroll = node.ScrollView->GetObject().Get<ScrollRect>();
    scroll->SetNormalizedPosition({float(pass.Exp) / float(levels.back()->exp), 0});
    const float column = scroll->Content().Size().x / float(levels.size()), offset = scroll->Offset().x;
    if (pass.Exp < levels.back()->exp) scroll->SetOffset({std::floor(offset / column) * column, 0});
}

void UserBattlePassPanel::OnClickUnlockBattlePass() {
    PlayerScope(GetScope()).Need<UserBattlePassManager>().UnlockSeasonPass();
    _dockerGroup.SetCurrentSelectIndex(SeasonPassTab);
}

Task<> UserBattlePassPanel::Buy(bool firstPass) {
    constexpr float LongestPurchase = 30;  // Seconds, including the wait for earlier calls to the server.
    const UILoadingScope loading(GetScope(), LongestPurchase);
    const bool isBought = co_await PlayerScope(GetScope()).Need<UserBattlePassManager>().BuySuperPass(firstPass);
    if (isBought) HintView::ShowHint(GetScope(), "测试期间免费");
}

std::string UserBattlePassPanel::LeftTime() const {
    using namespace Consts;
    const auto& texts = GetScope().Need<Localization>();
    const int64_t now = PlayerScope(GetScope()).Need<ServerTimeManager>().GetCurrentTimeStamp();
    const int64_t left = GetBattlePassSeason(GetScope().Need<Configurator>(), now).end - now;
    const std::string days = std::to_string(left / SecondOneDay),
                      hours = std::to_string(left % SecondOneDay / SecondOneHour),
                      minutes = std::to_string(left % SecondOneHour / SecondOneMinute);
    return left < SecondOneDay ? texts.Translate("<sprite name=time>剩余时间：{0}小时{1}分钟", {hours, minutes})
                               : texts.Translate("<sprite name=time>剩余时间：{0}天{1}小时 ", {days, hours});
}
