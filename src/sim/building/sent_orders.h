#pragma once

#include "sim/commands/commands.h"
#include "sim/core/resource_pair.h"

class ResourceController;
class ResourceModel;

// The resources that are missing to pay a price: in the stock or, if `isDaily`, in the town's daily production.
struct ResourceShortage {
    std::vector<ResourceKeyPair> resources;
    bool isDaily = false;
};

// The local player's orders whose commands have not come back in a frame yet. Their price is still in the stock, so
// code that offers the player something to buy must ask this class what is left. Ticks use the stock itself.
//
// Commands come back in the order in which they were sent. Once a later order is back, an order that is still missing
// is lost, and its price is free again.
class SentOrders : public Owner {
public:
    explicit SentOrders(Scope& match);

    struct Order {
        ResourceCost cost;
        int count = 1;      // How many times `cost` is paid.
        int configId = -1;  // The row of the new buildings.
        int freeCount = 0;  // Free buildings, not included in `count`.
    };

    // False if the command can't be sent. The order ends when the command comes back, even if the tick refuses it.
    template <typename Command>
    bool Send(Command command, Order order);

    bool Has(SyncMessage message) const;

    // What will be left of a resource's stock, and of its daily production, after all these orders.
    int GetLeft(std::string_view key, bool includeOverdraft = true) const;
    int GetDailyLeft(std::string_view key) const;

    ResourceShortage GetShortage(const ResourceCost& cost, int count = 1) const;
    bool CanPay(const ResourceCost& cost, int count = 1) const;

    int CountBuildings(int configId) const;
    int CountFreeBuildings(int configId) const;

private:
    struct Sent {
        SyncCommand command;
        Order order;
    };

    template <typename Count>
    int Sum(Count count) const;
    int GetPromised(std::string_view key, std::vector<ResourceKeyPair> ResourceCost::*costs) const;

    const ResourceModel& _stock;
    const ResourceController& _economy;
    Commands& _commands;
    std::vector<Sent> _sent;  // The oldest first.
};

template <typename Command>
bool SentOrders::Send(Command command, Order order) {
    const SyncCommand packed = _commands.Pack(std::move(command));
    _sent.push_back({packed, std::move(order)});
    const bool isTaken = _commands.SendPacked(packed);  // In a battle, the command can arrive during this call.
    if (!isTaken) _sent.pop_back();
    return isTaken;
}
