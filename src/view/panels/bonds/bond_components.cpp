#include "engine/template/register_all.h"
#include "view/panels/bonds/bond_panel.h"
#include "view/panels/bonds/bond_tips_view.h"
#include "view/panels/bonds/tab_bond_item.h"
#include "view/view_components.h"

void RegisterBondComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<BondDescription, BondPanel, BondTipsItem, BondTipsView, TabBondItem>(components, handlers);
}
