#include "view/hud/army/army_components.h"

#include "engine/template/component_types.h"
#include "view/hud/army/battle_group_btn_list.h"
#include "view/hud/army/battle_group_detail_view.h"
#include "view/hud/army/defence_tower_group_btn.h"
#include "view/hud/army/soldier_battle_group_btn.h"
#include "view/hud/army/soldier_count_edit_view.h"
#include "view/hud/army/soldier_operation_panel.h"

void RegisterArmyHud(ComponentTypes& components, Handlers& handlers) {
    components.Register<BattleGroupBtnList>("BattleGroupBtnList");
    components.Register<BattleGroupDetailView>("BattleGroupDetailView");
    components.Register<DefenceTowerGroupBtn>("DefenceTowerGroupBtn");
    components.Register<InGameBuffItem>("InGameBuffItem");
    components.Register<SoldierBattleGroupBtn>("SoldierBattleGroupBtn");
    components.Register<SoldierCountEditView>("SoldierCountEditView");
    components.Register<SoldierOperationPanel>("SoldierOperationPanel");
    handlers.Register("ShowInGameBuff", &InGameBuffItem::OnClick);
}
