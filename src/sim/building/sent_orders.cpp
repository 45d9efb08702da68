#include "sim/building/sent_orders.h"

#include "sim/building/resource_controller.h"

namespace {

constexpr int MostFramesOnTheWay = 100;  // An order that takes longer is lost, and must not hold anything for ever.

}  // namespace

SentOrders::SentOrders(Scope& match)
    : _stock(match.Need<ResourceModel>()),
      _economy(match.Need<ResourceController>()),
      _frames(match.Need<FrameSyncService>()),
      _commands(match.Need<Commands>()) {}

void SentOrders::OnArrived(const std::vector<TileIndex>& tiles) {
    for (const TileIndex tile : tiles) {
        const auto arrived = std::ranges::find(_orders, tile, &Order::index);
        if (arrived != _orders.end()) _orders.erase(arrived);
    }
}

bool SentOrders::IsLost(const Order& order) const {
    return _frames.CurrentFrameIndex() - order.frame > MostFramesOnTheWay;
}

ResourceShortage SentOrders::GetShortage(const ResourceCost& cost, int count) const {
    std::vector<ResourceKeyPair> missing;
    const auto compare = [&](const ResourceKeyPair& change, int left) {
        const int shortfall = -change.count * count - left;
        if (shortfall > 0) missing.push_back({change.key, shortfall});
    };
    for (const ResourceKeyPair& change : cost.resources)
        compare(change, _stock.GetResourceLeftByKey(change.key) - GetPromised(change.key, &ResourceCost::resources));
    if (!missing.empty()) return {std::move(missing)};
    for (const ResourceKeyPair& change : cost.upkeep)
        compare(change, _economy.GetResProductionSpeed(change.key) - GetPromised(change.key, &ResourceCost::upkeep));
    return {std::move(missing), true};
}

int SentOrders::GetPromised(std::string_view key, Costs costs) const {
    int promised = 0;
    for (const Order& order : _orders) {
        if (IsLost(order)) continue;
        for (const ResourceKeyPair& change : order.cost.*costs) {
            if (change.key == key) promised -= std::min(change.count, 0);
        }
    }
    return promised;
}

int SentOrders::CountBuildings(int configId) const {
    return int(std::ranges::count_if(_orders,
                                     [&](const Order& order) { return order.configId == configId && !IsLost(order); }));
}

int SentOrders::CountFreeBuildings(int configId) const {
    return int(std::ranges::count_if(
        _orders, [&](const Order& order) { return order.configId == configId && order.isFree && !IsLost(order); }));
}
