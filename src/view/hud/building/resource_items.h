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

// What the player has of a resource, or what the town makes of it in a day, without what his latest orders cost.
int GetAvailable(const MatchView& match, std::string_view key, bool isPerDay);

// A cost, whose count is below 0. It is highlighted if the player lacks some of it.
ShownResource ShownCost(const MatchView& match, const ResourceKeyPair& cost, bool isPerDay);
