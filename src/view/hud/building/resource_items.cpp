/*
 * Shows a list of resources with reusable entries, and works out whether a cost can be paid.
 */
#include "view/hud/building/resource_items.h"

#include "engine/template/templates.h"
#include "sim/building/sent_orders.h"
#include "sim/match/match_view.h"

void ResourceItems::Show(Object& holder, std::span<const ShownResource> resources) {
    // Entries are added but never destroyed. After lists of 5 and then 2, three entries are
    // hidden, and a list of 4 creates none. New entries go under the holder of the current call,
    // so one instance should keep to one holder.
    while (_items.size() < resources.size()) {
        const Ref<Object> item = holder.GetScope().Need<Templates>().Instantiate("building_resource_item", holder);
        _items.push_back(item->Get<BuildingResourceItem>());
    }
    for (size_t i = 0; i < _items.size(); ++i) {
        _items[i]->GetObject().SetActive(i < resources.size());
        if (i >= resources.size()) continue;
        const auto& [key, amount, style, isPerDay, color] = resources[i];
        _items[i]->UpdateData(key, amount, style, isPerDay);
        _items[i]->SetTextColor(color);
    }
}

int GetAvailable(const MatchView& match, std::string_view key, bool isPerDay) {
    const auto& orders = match.Read<SentOrders>();
    return isPerDay ? orders.GetDailyLeft(key) : orders.GetLeft(key);
}

ShownResource ShownCost(const MatchView& match, const ResourceKeyPair& cost, bool isPerDay) {
    using enum BuildingResourceItem::TextColorStyle;
    // The count is negative, so the sum is what would remain: 100 available and a count of -120
    // give -20, which is lacking, while -100 leaves 0 and can be paid.
    const bool isLacking = GetAvailable(match, cost.key, isPerDay) + cost.count < 0;
    return {cost.key, std::to_string(-cost.count), BuildingResourceItem::ItemStyle::cost, isPerDay,
            isLacking ? lacking : normal};
}
