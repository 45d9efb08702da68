#include "meta/screens/endless/endless_view.h"

#include <algorithm>
#include <utility>

#include "engine/base/log.h"
#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "meta/screens/endless/endless_reward_detail_view.h"
#include "online/loading/loading_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/score_lookups.h"
#include "sim/data/rows/account_rows.h"
#include "view/hud/status/leader_buff_cards.h"
#include "view/panels/end/endless_game_over_panel.h"
#include "view/panels/end/tab_endless_buff_item.h"
#include "view/resources/prefab_manager.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/screen_events.h"
#include "view/ui/widgets/hints/hint_view.h"
#include "view/ui/widgets/menu_events.h"
#include "view/ui/widgets/preview/item_preview.h"

void EndlessView::Created() {
    if (const Ref<UIAnimation> animation = GetObject().Get<UIAnimation>()) animation->PlayBornAnimation();
    _uiCamCtrl = UICamaraControllerRenderTexture::Instantiate("endless_view_cam", *UICameraHolder);
    _uiCamCtrl->AddClickCallBack(*this, [this] {
        if (_reward) OnClickReward();
    });
    auto* endless = PlayerScope(GetScope()).Find<EndlessDataManager>();
    if (!endless) {
        StartGameBtn->SetInteractable(false, "list_no_account");
        return ShowRun(nullptr, false);
    }
    endless->OnBuffChanged.Listen(*this, [this, endless](const EndlessSavingDao&) { Refresh(*endless); });
    FindRun(*endless);
}

Task<> EndlessView::FindRun(EndlessDataManager& endless) {
    const OwnerRef manager = endless;
    try {
        co_await endless.LoadSaveAsync();
        _level = co_await FindKeptRun(GetScope(), GameSavePathType::Endless);
    } catch (const std::exception& error) {
        LogWarning("The endless run cannot be read: {}", error.what());
    }
    if (!manager.Alive()) co_return;  // The player has signed out meanwhile.
    // Ignores the town of a level that is already won. It is left over if the run could not be saved.
    const auto& run = endless.EndlessLevelData();
    const bool isFound = run && _level.state == KeptRun::State::Found;
    if (isFound && _level.summary.game_start_time_stamp == run->CreditedLevelStartTime) _level = {};
    if (_level.state == KeptRun::State::Unreadable) HintView::ShowHint(GetScope(), "你的城镇暂时无法打开");
    Refresh(endless);
}

void EndlessView::Refresh(EndlessDataManager& endless) {
    const std::optional<EndlessSavingDao>& run = endless.EndlessLevelData();
    const bool isBetweenLevels = run && _level.state == KeptRun::State::Absent;
    if (isBetweenLevels) endless.GetBuffSelections();  // Draws new offers if there are none.
    ShowRun(run ? &*run : nullptr, isBetweenLevels);
}

void EndlessView::ShowRun(const EndlessSavingDao* run, bool isBetweenLevels) {
    HeroSelection->SetEnableSelectHero(!run);
    if (run) HeroSelection->ShowHeroById(run->HeroId);
    AbandonGameBtn->GetObject().SetActive(run);
    IntroHolder->SetActive(!isBetweenLevels);
    MallHolder->SetActive(isBetweenLevels);
    if (run)
        TitleText->SetKey("无尽模式：第{0}关", {std::to_string(run->CurrentLevel + 1)});
    else
        TitleText->SetKey("无尽模式：开始挑战");
    MoneyText->SetKey("拥有秘籍：{0}{1}",
                      {Miscs::ToSpriteName("endless_money"), std::to_string(run ? run->MoneyCount : 0)});
    KillText->SetKey("累计击杀：{0}", {std::to_string(run ? run->KillCount : 0)});
    ButtonText->SetKey(run ? "继续游戏" : "开始游戏");

    BuffContentHolder->DestroyChildren();
    MallContentHolder->DestroyChildren();
    EmptyBuffText->SetActive(run && run->ActiveBuffs.empty());
    for (const EndlessBuffData& buff : run ? BoughtBuffs(*run) : std::vector<EndlessBuffData>()) {
        GetScope()
            .Need<Templates>()
            .Instantiate("endless_buff_icon", *BuffContentHolder)
            ->Get<EndlessBuffIcon>()
            ->Init(buff);
    }
    bought->SetNormalizedPosition({1, 0});  // Scrolls to the latest buffs.
    if (isBetweenLevels) ShowOffers(*run);
    ShowReward(run ? run->KillCount : 0);
}

void EndlessView::ShowOffers(const EndlessSavingDao& run) {
    for (size_t place = 0; place < run.BuffSelections.size(); ++place) {
        auto& offer = *GetScope()
                           .Need<Templates>()
                           .Instantiate("tab_endless_buff_item", *MallContentHolder)
                           ->Get<TabEndlessBuffItem>();
        offer.Init(run.BuffSelections[place], run.MoneyCount);
        offer.OnBuy.Listen(*this, [this, place] { PlayerScope(GetScope()).Need<EndlessDataManager>().BuyBuff(place); });
    }
}

// Shows the box that the run has earned, or the first one that it can earn.
void EndlessView::ShowReward(int killCount) {
    const auto& tables = GetScope().Need<Configurator>();
    const std::vector<EndlessRewardConfig>& rewards = tables.Get<EndlessRewardConfig>().Rows();
    const auto hasBox = [](const EndlessRewardConfig& reward) { return reward.treasure_box_id > 0; };
    const EndlessRewardConfig* reached = GetEndlessRewardConfigByScore(tables, killCount);
    _reward = reached && hasBox(*reached) ? reached : nullptr;

    const auto first = std::ranges::find_if(rewards, hasBox);
    if (first != rewards.end()) ShowItem(*_uiCamCtrl, _reward ? _reward->treasure_box_id : first->treasure_box_id);

    RewardProgressBar->GetObject().SetActive(_reward);
    if (!_reward) return RewardText->SetKey("当前奖励: 无");
    const float progress = std::min(float(killCount) / float(std::max(rewards.back().score, 1)), 1.0f);
    RewardProgressBar->SetProgress(progress);
    CurrentRewardButton->GetRectTransform().SetAnchors({{progress, 0.5f}, {progress, 0.5f}});
    CurrentRewardIcon->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(_reward->treasure_box_id));
    RewardText->SetKey("当前奖励: {0}", {GetScope().Need<Localization>().GetItemNameById(_reward->treasure_box_id)});
}

void EndlessView::OnClickReward() {
    if (!_reward) return HintView::ShowHint(GetScope(), "暂无奖励");
    GetScope().Need<EUIViewManager>().Show<EndlessRewardDetailView>("endless_reward_detail_view", *_reward);
}

void EndlessView::OnClickStart() {
    auto& endless = PlayerScope(GetScope()).Need<EndlessDataManager>();
    if (_level.state == KeptRun::State::Unreadable) return void(TryToGoOn(endless));
    const auto begin = [this, self = Ref(*this), &endless] {
        if (self) BeginLevel(endless);
    };
    const bool choosesHero = !endless.EndlessLevelData() && _level.state == KeptRun::State::Absent;
    if (!choosesHero || !MenuBus(GetScope()).Ask<CHOOSE_HERO>({begin}).isShown) begin();
}

Task<> EndlessView::TryToGoOn(EndlessDataManager& endless) {
    if (std::exchange(_isTrying, true)) co_return;
    co_await FindRun(endless);
    _isTrying = false;
    if (_level.state != KeptRun::State::Unreadable) OnClickStart();
}

void EndlessView::BeginLevel(EndlessDataManager& endless) {
    GetScope().Need<EventBus>().Dispatch<ON_EXIT_GAME>();  // After a won level, its match is still open.
    if (_level.state == KeptRun::State::Found)
        ContinueKeptRun(GetScope().Need<LoadingManager>(), _level.summary);
    else
        endless.LoadEndlessLevel();
}

void EndlessView::OnClickAbandon() {
    auto& views = GetScope().Need<EUIViewManager>();
    views.ShowConfirmView(
        {.content = GetScope().Need<Localization>().Translate(
             "将立即结束本轮无尽挑战，清空挑战进度并立即结算奖励。\n是否仍要继续？"),
         .confirmCall = [&views] { views.ShowUIPanel<EndlessGameOverPanel>("endless_game_over_panel")->Init(true); }});
}
