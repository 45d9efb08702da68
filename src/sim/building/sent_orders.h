#pragma once

#include "sim/commands/commands.h"
#include "sim/core/resource_pair.h"

class ResourceController;
class ResourceModel;

// The resources that are missing to pay a price.
struct ResourceShortage {
    std::vector<ResourceKeyPair> resources;
    bool isDaily = false;  // The resources are missing in the daily production, not in the stock.
};

// The local player's orders whose commands have not come back yet. Their price is still in the stock, so ask this class
// what the player can pay. Code that runs in ticks must read the stock itself.
class SentOrders : public Owner {
public:
    explicit SentOrders(Scope& match);

    struct Order {
        ResourceCost cost;
        int count = 1;      // How many times `cost` is paid.
        int configId = -1;  // The row id of the buildings to place, or -1.
        int freeCount = 0;  // Free buildings, not included in `count`.
    };

    // False if the command can't be sent.
    template <typename Command>
    bool Send(Command command, Order order);

    bool Has(SyncMessage message) const;

    // A resource's stock minus the price of all sent orders.
    int GetLeft(std::string_view key, bool includeOverdraft = true) const;
    // A resource's daily production minus the upkeep that all sent orders will add.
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
