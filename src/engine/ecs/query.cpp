/*
 * Finds the tables that match a query and provides the order of their entities. Count and Single
 * both get it from Order, which first looks at the tables added to the world since the last call
 * and then refreshes the order.
 */
#include "engine/ecs/query.h"

#include <stdexcept>

#include "engine/base/absent_error.h"

namespace {

// Throws in a parallel pass, because using a query can update data that other queries share.
void RefuseQueryInPass() {
    if (PassPart::Current) throw std::logic_error("a query is walked and counted on the main thread");
}

}  // namespace

QueryBase::QueryBase(World& world, std::vector<uint32_t> with, std::vector<uint32_t> without)
    : _world(world), _with(std::move(with)), _without(std::move(without)), _order(world.OrderOf({})) {}

QueryBase::Walk::Walk(QueryBase& query) : _world(query._world) {
    RefuseQueryInPass();
    // Raised after the check, because if that throws, the destructor does not run to lower it
    // again.
    ++_world._walks;
}

int QueryBase::Count() { return Order().Count(); }

Entity QueryBase::Single() {
    const EntityOrder& order = Order();
    if (order.Count() != 1) throw AbsentError("the one entity of its kind");
    const EntityOrder::Place place = order.HasRuns() ? EntityOrder::Place{0, order.RunOf(0)->row} : order.Places()[0];
    return order.Tables()[place.table]->Column<Entity>()[place.row];
}

const EntityOrder& QueryBase::Order() {
    RefuseQueryInPass();
    for (; _tablesSeen < _world._tables.size(); ++_tablesSeen) {
        const ArchetypeTable& table = *_world._tables[_tablesSeen];
        if (!Matches(table)) continue;
        // Works on a copy, since other queries may share the current order and must keep their
        // tables.
        std::vector<const ArchetypeTable*> tables = _order->Tables();
        tables.push_back(&table);
        _order = _world.OrderOf(std::move(tables));
    }
    _order->Refresh();
    return *_order;
}

bool QueryBase::Matches(const ArchetypeTable& table) const {
    const auto has = [&](uint32_t type) { return table.Has(type); };
    // With both lists empty, every table matches except those of templates.
    return !table.HoldsTemplates() && std::ranges::all_of(_with, has) && std::ranges::none_of(_without, has);
}
