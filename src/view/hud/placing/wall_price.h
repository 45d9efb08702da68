#pragma once

#include <vector>

#include "engine/ui/text/label.h"
#include "sim/core/resource_pair.h"
#include "view/hud/building/resource_items.h"
#include "view/hud/placing/wall_place_holder.h"

// The price of the whole wall, including the changes of the current drag.
class WallPrice : public Component {
public:
    Ref<Label> title;
    Ref<Object> freeNote;  // Shown instead of the cost if the whole wall is free.
    Ref<Object> cost, costItems;

    void Init(WallPlaceHolder& wall) { _wall = wall; }

    RECORD(WallPrice, title, freeNote, cost, costItems)

private:
    struct Item {
        ResourceKeyPair price;
        bool isPerDay;
        Ref<BuildingResourceItem> shown;
    };

    void Updated() override;
    void ShowLength();
    void AddPrices(const std::vector<ResourceKeyPair>& prices, bool isPerDay);

    Ref<WallPlaceHolder> _wall;
    int _length = 0, _free = 0;
    std::vector<Item> _items;
};
