#pragma once

#include "sim/commands/commands.h"
#include "sim/core/resource_pair.h"

class ResourceController;
class ResourceModel;

// What is missing to pay for something: in the stock, or else in what the town makes in a day.
struct ResourceShortage {
    std::vector<ResourceKeyPair> resources;
    bool isDaily = false;
};

// What the local player has ordered while its command is on its way: match.Need<SentOrders>(). The tick that brings it
// takes the price, whatever the stock has by then. So whatever lets him build or explore asks here what is left.
class SentOrders {
public:
    explicit SentOrders(Scope& match);

    struct Order {
        TileIndex index;
        ResourceCost cost;
        int configId = -1;  // Of a new building.
        bool isFree = false;
        int frame = 0;  // The last one that had run.
    };

    // False when the command is not taken.
    template <typename Command>
    bool Send(Command command, std::vector<Order> orders);
    void OnArrived(const std::vector<TileIndex>& tiles);  // For the tick, whatever becomes of the orders.

    // What is missing to pay that many times, beside all that is ordered.
    ResourceShortage GetShortage(const ResourceCost& cost, int count = 1) const;
    bool CanPay(const ResourceCost& cost, int count = 1) const { return GetShortage(cost, count).resources.empty(); }

    // New buildings of a kind, and those of them that are free.
    int CountBuildings(int configId) const;
    int CountFreeBuildings(int configId) const;

private:
    using Costs = std::vector<ResourceKeyPair> ResourceCost::*;
    int GetPromised(std::string_view key, Costs costs) const;
    bool IsLost(const Order& order) const;

    const ResourceModel& _stock;
    const ResourceController& _economy;
    const FrameSyncService& _frames;
    Commands& _commands;
    std::vector<Order> _orders;
};

template <typename Command>
bool SentOrders::Send(Command command, std::vector<Order> orders) {
    std::erase_if(_orders, [this](const Order& order) { return IsLost(order); });
    const size_t earlier = _orders.size();
    for (Order& order : orders) {
        order.frame = _frames.CurrentFrameIndex();
        _orders.push_back(std::move(order));
    }
    const bool isSent = _commands.Send(std::move(command));  // In a battle it arrives within this call.
    if (!isSent) _orders.resize(earlier);
    return isSent;
}
