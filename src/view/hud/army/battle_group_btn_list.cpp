#include "view/hud/army/battle_group_btn_list.h"

#include <utility>

#include "engine/template/templates.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/army_events.h"
#include "sim/units/soldiers/soldier_model.h"
#include "view/hud/army/defence_tower_group_btn.h"
#include "view/hud/army/soldier_battle_group_btn.h"

void BattleGroupBtnList::Created() {
    GetScope().Need<EventBus>().Listen<ON_BATTLE_GROUP_MODIFIED>(*this, [this] { UpdateButtonList(); });
}

void BattleGroupBtnList::UpdateButtonList() {
    const auto& army = GetScope().Need<MatchView>().Read<SoldierModel>();
    const int count = army.CountGroupsAndTowers(LocalPlayer);
    if (std::exchange(_count, count) == count) return;  // The player's own groups have not changed.
    for (const auto& button : ContentHolder->GetAllWithin<SoldierBattleGroupBtn>()) button->ForgetDrag();
    for (const Ref<Image>& exit : {CancelImage, DetailImage}) exit->GetObject().SetActive(false);
    ContentHolder->DestroyChildren();
    const std::vector<const SoldierGroupDao*> groups = army.GetPlayerSoldierGroupList();
    if (!groups.empty()) AddSoldiers("soldier_group_all_btn", SoldierBattleGroupBtn::AllSoldiers);
    for (const SoldierGroupDao* group : groups) AddSoldiers("soldier_group_btn", group->groupId);
    for (const DefenceTowerDao* tower : army.GetPlayerDefenceTowerDaoList()) {
        const Ref<Object> button = GetScope().Need<Templates>().Instantiate("building_group_btn", *ContentHolder);
        button->Get<DefenceTowerGroupBtn>()->Init(*tower, DetailImage);
    }
}

void BattleGroupBtnList::AddSoldiers(const char* key, int groupId) {
    const Ref<Object> object = GetScope().Need<Templates>().Instantiate(key, *ContentHolder);
    SoldierBattleGroupBtn& button = *object->Get<SoldierBattleGroupBtn>();
    button.SetOperationImage(CancelImage, DetailImage);
    button.InitWithGroupId(groupId);
}
