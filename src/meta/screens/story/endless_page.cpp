#include "meta/screens/story/endless_page.h"

#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "online/loading/loading_manager.h"
#include "online/player/match_player.h"
#include "online/player/story/endless_data_manager.h"
#include "sim/data/localization.h"
#include "sim/match/match_view.h"
#include "view/hud/status/leader_buff_cards.h"
#include "view/panels/end/endless_game_over_panel.h"
#include "view/panels/end/tab_endless_buff_item.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/screen_events.h"
#include "view/ui/widgets/hints/hint_view.h"

void EndlessPage::OnAwake() {
    auto* endless = PlayerScope(GetScope()).Find<EndlessDataManager>();
    if (!endless) return ShowRun(nullptr);
    endless->OnBuffChanged.Listen(*this, [this, endless](const EndlessSavingDao&) { Refresh(*endless); });
    FindRun(*endless);
}

Task<> EndlessPage::FindRun(EndlessDataManager& endless) {
    co_await endless.LoadSaveAsync();
    _level = co_await FindKeptRun(GetScope(), GameSavePathType::Endless);
    if (_level.state == KeptRun::State::Unreadable) HintView::ShowHint(GetScope(), "您的城镇暂时无法打开");
    Refresh(endless);
}

void EndlessPage::Refresh(EndlessDataManager& endless) {
    const std::optional<EndlessSavingDao>& run = endless.EndlessLevelData();
    if (run && _level.state == KeptRun::State::Absent) endless.GetBuffSelections();  // Draws them if needed.
    ShowRun(run ? &*run : nullptr);
}

void EndlessPage::ShowRun(const EndlessSavingDao* run) {
    const std::string money = Miscs::ToSpriteName("endless_money");
    const bool isBetweenLevels = run && _level.state == KeptRun::State::Absent;
    abandonButton->SetActive(run);
    introText->GetObject().SetActive(!isBetweenLevels);
    if (run)
        titleText->SetKey("无尽模式：第{0}关", {std::to_string(run->CurrentLevel + 1)});
    else
        titleText->SetKey("无尽模式：开始挑战");
    moneyText->SetKey("拥有秘籍：{0}{1}", {money, std::to_string(run ? run->MoneyCount : 0)});
    killText->SetKey("累计击杀：{0}", {std::to_string(run ? run->KillCount : 0)});

    auto& templates = GetScope().Need<Templates>();
    buffHolder->DestroyChildren();
    offerHolder->DestroyChildren();
    if (!run) return;
    for (const EndlessBuffData& buff : BoughtBuffs(*run))
        templates.Instantiate("endless_buff_icon", *buffHolder)->Get<EndlessBuffIcon>()->Init(buff);
    for (size_t place = 0; isBetweenLevels && place < run->BuffSelections.size(); ++place) AddOffer(place, *run);
}

void EndlessPage::AddOffer(size_t place, const EndlessSavingDao& run) {
    auto& offer =
        *GetScope().Need<Templates>().Instantiate("tab_endless_buff_item", *offerHolder)->Get<TabEndlessBuffItem>();
    offer.Init(run.BuffSelections[place], run.MoneyCount);
    offer.OnBuy.Listen(*this, [this, place] { PlayerScope(GetScope()).Need<EndlessDataManager>().BuyBuff(place); });
}

void EndlessPage::OnClickNext() {
    auto& endless = PlayerScope(GetScope()).Need<EndlessDataManager>();
    if (_level.state == KeptRun::State::Unreadable) return void(TryToGoOn(endless));
    GetScope().Need<EventBus>().Dispatch<ON_EXIT_GAME>();
    if (_level.state == KeptRun::State::Found)
        ContinueKeptRun(GetScope().Need<LoadingManager>(), _level.summary);
    else
        endless.LoadEndlessLevel();
}

Task<> EndlessPage::TryToGoOn(EndlessDataManager& endless) {
    co_await FindRun(endless);
    if (_level.state != KeptRun::State::Unreadable) OnClickNext();
}

void EndlessPage::OnClickAbandon() {
    auto& views = GetScope().Need<EUIViewManager>();
    views.ShowConfirmView(
        {.content = GetScope().Need<Localization>().Translate(
             "将立即结束本轮无尽挑战，清空挑战进度并立即结算奖励。\n是否仍要继续？"),
         .confirmCall = [&views] { views.ShowUIPanel<EndlessGameOverPanel>("endless_game_over_panel")->Init(true); }});
}

void EndlessPage::OnClickLeave() {
    if (GetScope().Find<MatchView>())
        InternalSettingsPanel::ExecuteExitGameProcess(GetScope());
    else
        Close();
}
