#include "meta/screens/story/summary_panel.h"

#include <fmt/format.h>

#include <utility>

#include "engine/template/templates.h"
#include "meta/screens/story/ui_advice_select_item.h"
#include "online/loading/loading_manager.h"
#include "online/player/cards/hero_manager.h"
#include "online/player/match_player.h"
#include "online/player/story/advice_manager.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/time_texts.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/hints/hint_view.h"

void SummaryPanel::OnAwake() {
    for (const Ref<Object>& tab : buttonHolder->Children()) _tabs.RegisterHandle(*tab->Get<Button>());
    _tabs.OnDockerIndexChanged.Listen(*this, [this](int tab) { OnDockerIndexChange(tab); });
    _tabs.SetCurrentSelectIndex(0);
}

void SummaryPanel::OnDockerIndexChange(int tab) {
    cardRoot->SetActive(tab == 0);
    adviceRoot->SetActive(tab == 1);
}

void SummaryPanel::Init(SummaryFrom from, NewRun run) {
    _summaryFrom = from;
    _newRun = std::move(run);
    _keptRun = {};
    backButton->SetActive(from == SummaryFrom::ContinueGame || _newRun.back);
    ShowAdvices();
    InitInfo(nullptr);
    if (from == SummaryFrom::ContinueGame) FindRun();
}

Task<> SummaryPanel::FindRun() {
    _keptRun = co_await FindKeptRun(GetScope(), GameSavePathType::Normal);
    if (_keptRun.state == KeptRun::State::Unreadable) HintView::ShowHint(GetScope(), "你的城镇暂时无法打开");
    if (_keptRun.state == KeptRun::State::Found) InitInfo(&_keptRun.summary);
}

void SummaryPanel::InitInfo(const SummaryModelDao* keptRun) {
    const auto* heroes = PlayerScope(GetScope()).Find<HeroManager>();
    const int heroId = keptRun ? keptRun->hero_id : heroes ? heroes->GetSelectedHero() : 0;
    const HeroConfig* hero = GetScope().Need<Configurator>().Get<HeroConfig>().At(heroId);
    if (!hero) return;
    const auto& texts = GetScope().Need<Localization>();
    std::string facts = texts.Translate("标准模式") + "\n" + texts.GetLocalizedStr("hero_name_" + hero->key);
    if (keptRun) {
        const int day = int(keptRun->time_ticks / Consts::GameUpdateDuration) + 1;
        facts += "\n" + texts.Translate("第{0}天", {fmt::format("{}", day)}) + "\n" +
                 Miscs::ToDateTimeString(keptRun->last_play_time_stamp);
    }
    infoTextLeft->SetKey(keptRun ? "游戏模式\n扮演领袖\n当前游戏回合\n最后游玩于" : "游戏模式\n扮演领袖");
    infoTextRight->SetText(facts);
    ShowLeader(*hero);
}

// Also shows the cards that the leader brings along.
void SummaryPanel::ShowLeader(const HeroConfig& hero) {
    leaderImage->SetSprite(GetScope().Need<PrefabManager>().GetHeroPortraitSprite(hero.key));
    CardGridComponent::Group fightCards = {"summary_units"}, buildingCards = {"summary_buildings"};
    const auto* heroes = PlayerScope(GetScope()).Find<HeroManager>();
    for (const UserCardItemData& card : heroes ? heroes->GetHeroCardList(hero.id) : std::vector<UserCardItemData>()) {
        const ItemConfig* item = GetScope().Need<Configurator>().Get<ItemConfig>().At(card.ItemId);
        (item && item->IsFightCard() ? fightCards : buildingCards).cards.push_back(card);
    }
    cardContentHolder->Show({std::move(fightCards), std::move(buildingCards)});
}

void SummaryPanel::ShowAdvices() {
    auto& templates = GetScope().Need<Templates>();
    adviceContentHolder->DestroyChildren();
    if (_newRun.advices.empty()) templates.Instantiate("advice_select_slot", *adviceContentHolder);
    for (const ItemData& advice : _newRun.advices) {
        const auto item = templates.Instantiate("advice_select_item", *adviceContentHolder)->Get<UIAdviceSelectItem>();
        item->Init({advice.ItemId, 1});
        item->SetShowCount(false);
    }
}

void SummaryPanel::OnClickStartGame() {
    if (_summaryFrom == SummaryFrom::NewGame) return void(StartNewRun());
    if (_keptRun.state == KeptRun::State::Found) ContinueKeptRun(GetScope().Need<LoadingManager>(), _keptRun.summary);
    Close();
}

// Uses the chosen advices, then begins the run. An error of the server does not stop the run.
Task<> SummaryPanel::StartNewRun() {
    constexpr float LongestWait = 10;
    std::vector<int> advices;
    for (const ItemData& advice : _newRun.advices) advices.push_back(advice.ItemId);
    if (auto* bag = PlayerScope(GetScope()).Find<AdviceManager>(); bag && !advices.empty()) {
        const UILoadingScope loading(GetScope(), LongestWait);
        co_await bag->SendUseBuffItem(std::move(advices));
    }
    if (_newRun.start) _newRun.start();
    Close();
}

void SummaryPanel::OnClickBack() {
    if (_summaryFrom == SummaryFrom::ContinueGame) return Close();
    const auto back = _newRun.back;  // A copy, because the call closes this panel.
    if (back) back();
}
