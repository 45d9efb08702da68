#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "view/panels/bonds/bond_tips_view.h"
#include "view/panels/bonds/tab_bond_item.h"

SampleList BondSamples() {
    return {
        {"bond_description",
         [](Object& bond) {
             RectTransform::Of(bond).SetPlacement(Anchor::Center, {}, {440, 60});
             bond.Get<BondDescription>()->Init("hearth", 2, true);
         }},
        {"bond_tag_item", [](Object& bond) { bond.Get<TabBondItem>()->Init("watch", 3, false); }},
        {"bond_tips_view",
         [](Object& tips) {
             RaiseArmy(tips);
             tips.Get<BondTipsView>()->Init("watch", 3);
         }},
    };
}
