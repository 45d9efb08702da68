#pragma once

#include "engine/ui/controls/button.h"
#include "sim/core/resource_pair.h"
#include "sim/units/progress/progress_events.h"
#include "view/hud/building/resource_items.h"
#include "view/ui/framework/screens/ui_view_base.h"

// The cost of the army's next level, beside the button for it.
class MilitaryResourceView : public UIViewBase {
public:
    Ref<RectTransform> Content;
    Ref<Object> ItemHolder;
    Ref<Label> StoreText;  // Shown if the stores are too small for the cost.

    void Init(const RectTransform& button);

    RECORD_OF_BASE(MilitaryResourceView, UIViewBase, Content, ItemHolder, StoreText)

private:
    void OnStart() override;
    void RefreshContent();

    GrabSoldierUpgradeCostArg _cost;
    ResourceItems _items;
};

// Shows what the army's next level costs and what the player has, with a button to pay.
class MilitaryResourceComponent : public Component {
public:
    Ref<Object> CostItemHolder, OwnedItemHolder;
    Ref<Button> ConfirmButton;
    Ref<Object> IronHint;  // Shown if one of the next levels needs iron and the town makes none.

    RECORD(MilitaryResourceComponent, CostItemHolder, OwnedItemHolder, ConfirmButton, IronHint)

private:
    void Started() override;
    void RefreshContent();

    GrabSoldierUpgradeCostArg _cost;
    ResourceItems _costItems, _ownedItems;
};

// The experience that the town's next level costs, and how much the player has.
class ResearchResourceView : public UIViewBase {
public:
    Ref<RectTransform> content;
    Ref<Object> costItemHolder, ownedItemHolder;

    void Init(const RectTransform& button);

    RECORD_OF_BASE(ResearchResourceView, UIViewBase, content, costItemHolder, ownedItemHolder)

private:
    void OnStart() override;
    void Refresh();

    ResourceItems _costItems, _ownedItems;
};
