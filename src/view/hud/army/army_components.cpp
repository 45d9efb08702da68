#include "engine/template/register_all.h"
#include "view/hud/army/battle_group_btn_list.h"
#include "view/hud/army/battle_group_detail_view.h"
#include "view/hud/army/defence_tower_group_btn.h"
#include "view/hud/army/soldier_battle_group_btn.h"
#include "view/hud/army/soldier_count_edit_view.h"
#include "view/hud/army/soldier_operation_panel.h"
#include "view/view_components.h"

void RegisterArmyHud(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BattleGroupBtnList, BattleGroupDetailView, DefenceTowerGroupBtn, InGameBuffItem, SoldierBattleGroupBtn,
                SoldierCountEditView, SoldierOperationPanel>(components, handlers);
}
