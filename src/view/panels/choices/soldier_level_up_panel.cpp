#include "view/panels/choices/soldier_level_up_panel.h"

#include "engine/template/templates.h"
#include "engine/ui/layout/transform_util.h"
#include "sim/building/resource_model.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"
#include "sim/units/soldiers/bonds.h"
#include "view/panels/bonds/tab_bond_item.h"

using ItemStyle = BuildingResourceItem::ItemStyle;
using TextColorStyle = BuildingResourceItem::TextColorStyle;

void SoldierLevelUpPanel::OnAwake() {
    LevelUpPanelBase::OnAwake();
    const Parameters& parameters = GetMatch().Read<MatchTables>().Of(LocalPlayer).GetParameters();
    costItem->UpdateData(parameters.LEVEL_UP_FINAL_RESOURCE_KEY, "1", ItemStyle::cost, false);
    ListenEvent<ON_TRAIN_SOLDIER_PAID>([this] {
        AskForChoice();
        ShowCards(true);
    });
}

void SoldierLevelUpPanel::OnInit() {
    if (!Context.paid) titleText->SetKey("请确认训练费用");
    ShowCards(Context.paid);
}

void SoldierLevelUpPanel::ShowCards(bool shown) {
    ResourceComponent->SetActive(!shown);
    contentLayout->GetObject().SetActive(shown);
    basicHolder->SetActive(shown);
    if (shown && uiAnim) uiAnim->PlayShowAnimation();
}

void SoldierLevelUpPanel::OnSelectLab(int index) {
    LevelUpPanelBase::OnSelectLab(index);
    RefreshOwnedContent();
    RefreshSelectBondContent();
}

void SoldierLevelUpPanel::Refresh() {
    LevelUpPanelBase::Refresh();
    RefreshOwnedContent();
}

void SoldierLevelUpPanel::RefreshOwnedContent() {
    const LevelUpRequests& rules = GetMatch().LevelUps();
    const bool costsMore = selectingTab >= 0 && rules.ReachesLastLevel(Context.selections[size_t(selectingTab)]);
    costItemParent->SetActive(costsMore);
    if (costsMore)
        costItem->SetTextColor(rules.IsLocked(Context.selections[size_t(selectingTab)]) ? TextColorStyle::lacking
                                                                                        : TextColorStyle::normal);
}

void SoldierLevelUpPanel::RefreshSelectBondContent() {
    if (selectingTab < 0) return;
    TransformUtil::CleanChildren(*selectBondHolder);
    const LevelUpTabBase::BondTags bonds = tabs[size_t(selectingTab)]->GetBondTag();
    for (const std::string& tag : {bonds.tag_1, bonds.tag_2}) {
        if (!tag.empty()) AddBond(tag, bonds.IsAddBond);
    }
    selectBondParent->SetActive(selectBondHolder->ChildCount() > 0);
}

void SoldierLevelUpPanel::AddBond(const std::string& tag, bool isAddBond) {
    const Bonds::CountByTag& counts = GetMatch().Read<Bonds>().GetCurrentBondInfo();
    const auto count = counts.find(tag);
    GetScope()
        .Need<Templates>()
        .Instantiate("bond_description", *selectBondHolder)
        ->Get<BondDescription>()
        ->Init(tag, (count == counts.end() ? 0 : count->second) + isAddBond, isAddBond);
}

bool SoldierLevelUpPanel::CheckCanConfirm() const {
    const LevelUpContentDao* offer = GetMatch().Read<LevelUpModel>().GetSoldierLevelUpContent();
    return offer && offer->paid;
}

bool SoldierLevelUpPanel::OnConfirmAction(int place) {
    return GetMatch().LevelUps().ChooseSoldierSelection(size_t(place));
}
