#include "view/hud/placing/wall_price.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/template/templates.h"
#include "sim/building/building_worth.h"
#include "sim/data/localization.h"
#include "sim/match/building_requests.h"
#include "sim/match/match_view.h"

void WallPrice::Updated() {
    if (!_wall) return;
    const MatchView& match = GetScope().Need<MatchView>();
    const BuildingConfig& wall = _wall->Config();
    if (_items.empty()) {
        AddPrices(match.Read<BuildingWorth>().GetBuildingCost(wall), false);
        AddPrices(wall.production_config.production_mines_list, true);
    }
    const int length = _wall->PlannedLength(), free = match.Read<BuildingRequests>().CountFreeBuildings(wall);
    if (_length != length || _free != free) {
        _length = length;
        _free = free;
        ShowLength();
    }
    for (const auto& [price, isPerDay, shown] : _items) {
        using enum BuildingResourceItem::TextColorStyle;
        const bool isLacking = -price.count * (_length - _free) > GetAvailable(match, price.key, isPerDay);
        shown->SetTextColor(isLacking ? lacking : normal);
    }
}

void WallPrice::AddPrices(const std::vector<ResourceKeyPair>& prices, bool isPerDay) {
    for (const ResourceKeyPair& price : prices) {
        const Ref<Object> item = GetScope().Need<Templates>().Instantiate("building_resource_item", *costItems);
        _items.push_back({price, isPerDay, item->Get<BuildingResourceItem>()});
        _items.back().shown->UpdateData(price.key, "", BuildingResourceItem::ItemStyle::cost, isPerDay);
    }
}

void WallPrice::ShowLength() {
    const int paid = std::max(0, _length - _free);
    title->SetText(
        fmt::format("{} ×{}", GetScope().Need<Localization>().GetBuildingNameByKey(_wall->Config().key), _length));
    freeNote->SetActive(paid == 0);
    cost->SetActive(paid > 0);
    for (const auto& [price, isPerDay, shown] : _items) shown->SetText(std::to_string(-price.count * paid), isPerDay);
}
