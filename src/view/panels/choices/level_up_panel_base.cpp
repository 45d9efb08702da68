#include "view/panels/choices/level_up_panel_base.h"

#include <fmt/format.h>

#include "engine/template/templates.h"
#include "engine/ui/layout/transform_util.h"
#include "sim/building/building_model.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/account_rows.h"
#include "sim/match/match_view.h"
#include "view/guide/guide_mark.h"
#include "view/panels/choices/production_link_buildings.h"
#include "view/resources/prefab_manager.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/screens/double_tap_guard.h"
#include "view/ui/framework/timers/match_timers.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

// In the order of SelectionType.
constexpr const char* TabTemplates[] = {
    "level_up_tab_lab",
    "level_up_tab_resource",
    "level_up_tab_upgrade_soldier_group",
    "level_up_tab_add_soldier_group",
    "level_up_tab_defence_tower",
    "level_up_tab_duplicate_item",
    "level_up_tab_upgrade_defence_tower",
    "level_up_tab_hero_buff",
};

}  // namespace

void LevelUpPanelBase::OnAwake() {
    confirmButton->onClick.Listen(*this, [this] { OnConfirm(); });
    for (const Ref<Button>& button : {cancleButton, deselectBlocker})
        button->onClick.Listen(*this, [this] { OnSelectLab(-1); });
}

void LevelUpPanelBase::Init(const LevelUpContentDao& content) {
    Context = content;
    for (const LevelUpSelection& selection : Context.selections) AddTab(selection);
    ShowSelectArea(false);
    contentLayout->SetChildAlignment(contentAnchorNormal);
    AskForChoice();

    const auto& setup = GetMatch().Read<MatchSetup>();
    const LocalPlayerInfo* player = setup.FindPlayer(setup.localPlayerId);
    const HeroConfig* hero = GetScope().Need<Configurator>().Get<HeroConfig>().At(player ? player->heroId : 0);
    HeroImg->SetSprite(GetScope().Need<PrefabManager>().GetHeroIconSprite(hero ? hero->key : ""));
    OnInit();
    GetScope().Need<MatchTimers>().KeepUpToDate(*this, [this] {
        if (!IsClosed()) Refresh();  // While the panel closes, it keeps its last content.
    });
}

void LevelUpPanelBase::Refresh() {
    for (const Ref<LevelUpTabBase>& tab : tabs) tab->Refresh();
    if (selectingTab >= 0) selectedIntroText->SetText(tabs[size_t(selectingTab)]->GetSelectedIntro());
}

void LevelUpPanelBase::AddTab(const LevelUpSelection& selection) {
    const int place = int(tabs.size());
    Object& card =
        *GetScope().Need<Templates>().Instantiate(TabTemplates[selection.index()], contentLayout->GetObject());
    GuideMarkUtil::AddGuideMarkByKey(card, fmt::format("soldier.add_soldier{}", place));
    LevelUpTabBase& tab = *tabs.emplace_back(card.Get<LevelUpTabBase>());
    tab.Init(selection);
    tab.OnClick.Listen(*this, [this, place] { OnSelectLab(place); });
}

void LevelUpPanelBase::OnSelectLab(int index) {
    const bool isSelected = index >= 0;
    if (isSelected) {
        const std::string whyNot = tabs[size_t(index)]->CheckUnlockable();
        if (!whyNot.empty()) return HintView::ShowHint(GetScope(), whyNot);
    }
    if (index == selectingTab) return;
    selectingTab = index;
    GetObject().Get<DoubleTapGuard>()->Arm();  // Against double taps: another button is under the finger now.

    for (int place = 0; place < int(tabs.size()); ++place) {
        tabs[size_t(place)]->SetSelected(place == index);
        tabs[size_t(place)]->GetObject().SetActive(!isSelected || place == index);
    }
    ShowSelectArea(isSelected);
    contentLayout->SetChildAlignment(isSelected ? contentAnchorSelected : contentAnchorNormal);
    if (isSelected) {
        selectedIntroText->SetText(tabs[size_t(index)]->GetSelectedIntro());
        ShowProductionLinks(tabs[size_t(index)]->GetBuildingKey());
        titleText->SetKey("确认选择这张卡片吗？");
        if (uiAnim) uiAnim->PlaySpecialAnimation2();
    } else {
        AskForChoice();
        if (uiAnim) uiAnim->PlaySpecialAnimation1();
    }
}

void LevelUpPanelBase::ShowSelectArea(bool shown) const {
    const Vector3 scale = Vector3{1, 1, 1} * shown;
    selectHolder->blocksRaycasts = shown;
    selectHolder->GetObject().SetLocalScale(scale);
    deselectBlocker->GetObject().SetLocalScale(scale);
}

void LevelUpPanelBase::ShowProductionLinks(std::string_view building) const {
    if (!productionLinkParent) return;
    TransformUtil::CleanChildren(*productionLinkHolder);
    const auto* config = GetMatch().Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(building);
    if (config) {
        for (const int link : GetMatch().Read<BuildingModel>().GetBuildingProductionLinkList(*config)) {
            const Ref<Object> view =
                GetScope().Need<Templates>().Instantiate("production_link_buildings_view", *productionLinkHolder);
            view->Get<ProductionLinkBuildingsView>()->Init(link, building);
        }
    }
    productionLinkParent->SetActive(productionLinkHolder->ChildCount() > 0);
}

void LevelUpPanelBase::OnConfirm() {
    if (selectingTab < 0 || IsClosed()) return;
    const auto refuse = [this](const char* reason) { HintView::ShowHint(GetScope(), reason); };
    if (!CheckCanConfirm()) return refuse("所需资源不足");
    if (!OnConfirmAction(selectingTab)) return refuse("操作已失效");
    GetScope().Need<AudioManager>().Play("sfx_unlock");
    tabs[size_t(selectingTab)]->Confirm();
    if (uiAnim) uiAnim->PlayInteractAnimation();
    Close();
}

MatchView& LevelUpPanelBase::GetMatch() const { return GetScope().Need<MatchView>(); }
