#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "sim/core/resource_pair.h"
#include "view/hud/building/building_resource_item.h"

class MatchView;

struct ShownResource {
    std::string key, amount;
    BuildingResourceItem::ItemStyle style;
    bool isPerDay = false;
    BuildingResourceItem::TextColorStyle color = BuildingResourceItem::TextColorStyle::normal;
};

class ResourceItems {
public:
    void Show(Object& holder, std::span<const ShownResource> resources);

private:
    std::vector<Ref<BuildingResourceItem>> _items;
};

// How much of a resource the player can spend: from the stock, or per day.
int GetAvailable(const MatchView& match, std::string_view key, bool isPerDay);

// `cost` has a negative count. The cost is highlighted if the player cannot pay it.
ShownResource ShownCost(const MatchView& match, const ResourceKeyPair& cost, bool isPerDay);
