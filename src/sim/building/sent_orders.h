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

// What the local player has ordered, until the command comes back in a frame: match.Need<SentOrders>(). That tick takes
// the price, whatever the stock has by then. So whatever lets him spend something asks here what is left; the tick
// itself asks the stock, for a record of the match has nothing on its way.
//
// Commands come back in the order in which they were sent. Once a later one is back, an order that is still missing is
// lost, and its price is free again. The heartbeats of a room are sent here too, so this takes a second or two.
class SentOrders : public Owner {
public:
    explicit SentOrders(Scope& match);

    struct Order {
        ResourceCost cost;
        int count = 1;      // So many are paid for.
        int configId = -1;  // Of new buildings.
        int freeCount = 0;  // Of those that cost nothing, beside the others.
    };

    // False when the command is not taken. Once it has come back, the order is no more, whatever becomes of it.
    template <typename Command>
    bool Send(Command command, Order order);

    // Whether a command of that kind is on its way.
    bool Has(SyncMessage message) const;

    // What he has of a resource beside all that is ordered, and what the town makes of it in a day.
    int GetLeft(std::string_view key, bool includeOverdraft = true) const;
    int GetDailyLeft(std::string_view key) const;

    // What is missing to pay that many times.
    ResourceShortage GetShortage(const ResourceCost& cost, int count = 1) const;
    bool CanPay(const ResourceCost& cost, int count = 1) const;

    // New buildings of a kind, and those of them that are free.
    int CountBuildings(int configId) const;
    int CountFreeBuildings(int configId) const;

private:
    struct Sent {
        SyncCommand command;
        Order order;
    };

    // Adds up what `count` tells of each order.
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
    const bool isTaken = _commands.SendPacked(packed);  // In a battle it arrives within this call.
    if (!isTaken) _sent.pop_back();
    return isTaken;
}
