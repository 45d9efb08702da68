/*
 * Accounts for the time between sending an order and the arrival of its command, when the stock
 * still contains the price. Send appends an order to the list, the listener for arrived commands
 * takes it out, and the queries in between subtract what the listed orders will cost. Costs are
 * negative in the lists, but promised amounts are positive.
 */
#include "sim/building/sent_orders.h"

#include "sim/building/resource_controller.h"

SentOrders::SentOrders(Scope& match)
    : _stock(match.Need<ResourceModel>()),
      _economy(match.Need<ResourceController>()),
      _commands(match.Need<Commands>()) {
    match.Need<EventBus>().Listen<COMMAND_ARRIVED>(*this, [this](const SyncCommand& command) {
        // Finds the oldest equal command, so two identical orders are released one after the
        // other. If the third of four orders arrives, the first three are forgotten and the fourth
        // stays.
        const auto arrived = std::ranges::find(_sent, command, &Sent::command);
        // Also forgets older orders. Otherwise, a lost command would reserve its price forever.
        if (arrived != _sent.end()) _sent.erase(_sent.begin(), arrived + 1);
    });
}

bool SentOrders::Has(SyncMessage message) const {
    return std::ranges::any_of(_sent, [&](const Sent& sent) { return sent.command.message == message; });
}

template <typename Count>
int SentOrders::Sum(Count count) const {
    int sum = 0;
    for (const Sent& sent : _sent) sum += count(sent.order);
    return sum;
}

// The member pointer `costs` chooses which list of the price is added up: `resources` for the
// stock, `upkeep` for the daily production.
int SentOrders::GetPromised(std::string_view key, std::vector<ResourceKeyPair> ResourceCost::*costs) const {
    return Sum([&](const Order& order) {
        int promised = 0;
        for (const ResourceKeyPair& change : order.cost.*costs) {
            // With a change of -5 and a count of 3, this adds 15. The minimum turns gains into 0,
            // so a gain that is still on its way can't be spent.
            if (change.key == key) promised -= order.count * std::min(change.count, 0);
        }
        return promised;
    });
}

int SentOrders::GetLeft(std::string_view key, bool includeOverdraft) const {
    return _stock.GetResourceLeftByKey(key, includeOverdraft) - GetPromised(key, &ResourceCost::resources);
}

int SentOrders::GetDailyLeft(std::string_view key) const {
    return _economy.GetResProductionSpeed(key) - GetPromised(key, &ResourceCost::upkeep);
}

// Checks without building a list, unlike GetShortage, because buttons ask all the time.
bool SentOrders::CanPay(const ResourceCost& cost, int count) const {
    // This is the same comparison as in GetShortage. Change both together, or a button could offer
    // what the shortage then denies.
    const auto isLeft = [=, this](const ResourceKeyPair& change) {
        return GetLeft(change.key) >= -change.count * count;
    };
    const auto isMade = [=, this](const ResourceKeyPair& change) {
        return GetDailyLeft(change.key) >= -change.count * count;
    };
    return std::ranges::all_of(cost.resources, isLeft) && std::ranges::all_of(cost.upkeep, isMade);
}

ResourceShortage SentOrders::GetShortage(const ResourceCost& cost, int count) const {
    std::vector<ResourceKeyPair> missing;
    const auto compare = [&](const ResourceKeyPair& change, int left) {
        // A change of -5 paid 3 times needs 15. With 10 left, the shortfall is 5; with 15 or more,
        // nothing is added.
        const int shortfall = -change.count * count - left;
        if (shortfall > 0) missing.push_back({change.key, shortfall});
    };
    for (const ResourceKeyPair& change : cost.resources) compare(change, GetLeft(change.key));
    // The daily production is only examined when the stock suffices, so the result never mixes the
    // two kinds.
    if (!missing.empty()) return {std::move(missing)};
    for (const ResourceKeyPair& change : cost.upkeep) compare(change, GetDailyLeft(change.key));
    // Also reached when nothing is missing. `isDaily` is then true with an empty list, so callers
    // must look at the list first.
    return {std::move(missing), true};
}

int SentOrders::CountBuildings(int configId) const {
    // `count` leaves out the free buildings, so both numbers are needed for the total.
    return Sum([&](const Order& order) { return order.configId == configId ? order.count + order.freeCount : 0; });
}

int SentOrders::CountFreeBuildings(int configId) const {
    return Sum([&](const Order& order) { return order.configId == configId ? order.freeCount : 0; });
}
