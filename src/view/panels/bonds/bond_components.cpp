#include "view/panels/bonds/bond_components.h"

#include "engine/template/component_types.h"
#include "view/panels/bonds/bond_panel.h"
#include "view/panels/bonds/bond_tips_view.h"
#include "view/panels/bonds/tab_bond_item.h"

void RegisterBondComponents(ComponentTypes& components) {
    components.Register<BondDescription>("BondDescription");
    components.Register<BondPanel>("BondPanel");
    components.Register<BondTipsItem>("BondTipsItem");
    components.Register<BondTipsView>("BondTipsView");
    components.Register<TabBondItem>("TabBondItem");
}
