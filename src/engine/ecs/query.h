#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <span>
#include <tuple>
#include <type_traits>
#include <vector>

#include "engine/ecs/entity_order.h"
#include "engine/ecs/world.h"

// Excludes entities with any of these components from a query.
template <typename... Components>
std::vector<uint32_t> Without() {
    return {ColumnType::IndexOf<Components>()...};
}

// The half of Query that does not depend on the components.
class QueryBase {
public:
    int Count();

    // The only entity of the query. Throws AbsentError unless there is exactly one.
    Entity Single();

protected:
    QueryBase(World& world, std::vector<uint32_t> with, std::vector<uint32_t> without);

    // While a Walk exists, entities cannot be created or destroyed.
    class Walk {
    public:
        explicit Walk(QueryBase& query);
        ~Walk() { --_world._walks; }
        Walk(const Walk&) = delete;
        Walk& operator=(const Walk&) = delete;

    private:
        World& _world;
    };

    // Updates the order of the query's entities and returns it.
    const EntityOrder& Order();
    JobWorkers& GetWorkers() const { return _world._workers; }

private:
    bool Matches(const ArchetypeTable& table) const;

    World& _world;
    std::vector<uint32_t> _with, _without;
    size_t _tablesSeen = 0;
    std::shared_ptr<EntityOrder> _order;
};

// All entities with these components, in the order of creation. Read-only components are const:
//
//     Query<Position, const Speed> movers(world);
//     movers.ForEach([](Position& position, const Speed& speed) { position.x += speed.x; });
//
// The function may take an int first, which is the entity's number in the query.
// To get the entity itself, add const Entity to the components.
template <typename... Components>
class Query : public QueryBase {
    static_assert(!(std::is_same_v<Components, Entity> || ...), "a walk changes no entity's name: const Entity");

public:
    explicit Query(World& world, std::vector<uint32_t> without = {})
        : QueryBase(world, {ColumnType::IndexOf<Components>()...}, std::move(without)) {}

    template <typename Step>
    void ForEach(Step&& step);

    // Like ForEach, but shared among the workers. Each step may only write to its own entity.
    // Collect other results in parallel containers, such as ParallelList.
    template <typename Step>
    void ForEachParallel(Step&& step);

    // Returns one component of all entities, valid until the world changes.
    // The result is in `copy` if the entities are not in consecutive rows.
    template <typename Component>
    std::span<const Component> Column(std::vector<Component>& copy);

private:
    using Columns = std::tuple<Components*...>;

    void FindColumns(const EntityOrder& order);
    template <typename Step>
    void WalkNumbers(const EntityOrder& order, int first, int last, Step& step) const;
    template <typename Step>
    static void Visit(int number, const Columns& columns, int row, Step& step);

    std::vector<Columns> _columns;  // The columns of each matching table. Updated by each ForEach.
};

template <typename... Components>
template <typename Step>
void Query<Components...>::ForEach(Step&& step) {
    const Walk walk(*this);
    const EntityOrder& order = Order();
    FindColumns(order);
    WalkNumbers(order, 0, order.Count(), step);
}

template <typename... Components>
template <typename Step>
void Query<Components...>::ForEachParallel(Step&& step) {
    const Walk walk(*this);
    const EntityOrder& order = Order();
    FindColumns(order);
    const auto part = [&](int first, int last) { WalkNumbers(order, first, last, step); };
    GetWorkers().Run(order.Count(), std::cref(part));  // std::cref avoids an allocation.
}

template <typename... Components>
template <typename Component>
std::span<const Component> Query<Components...>::Column(std::vector<Component>& copy) {
    static_assert((std::is_same_v<Component, std::remove_const_t<Components>> || ...));
    const EntityOrder& order = Order();
    if (order.HasRuns() && order.Count() > 0 && order.RunOf(0)->count == order.Count()) {
        return {order.Tables().front()->Column<Component>() + order.RunOf(0)->row, size_t(order.Count())};
    }
    copy.clear();
    ForEach([&](const Components&... all) { copy.push_back(std::get<const Component&>(std::tie(all...))); });
    return copy;
}

template <typename... Components>
void Query<Components...>::FindColumns(const EntityOrder& order) {
    _columns.resize(order.Tables().size());
    std::ranges::transform(order.Tables(), _columns.begin(),
                           [](const ArchetypeTable* table) { return Columns{table->Column<Components>()...}; });
}

template <typename... Components>
template <typename Step>
void Query<Components...>::WalkNumbers(const EntityOrder& order, int first, int last, Step& step) const {
    if (first == last) return;
    if (order.HasRuns()) {
        const Columns columns = _columns.front();
        for (const EntityOrder::Run* run = order.RunOf(first); first < last; ++run) {
            const int end = std::min(last, run->number + run->count), toRow = run->row - run->number;
            for (; first < end; ++first) Visit(first, columns, first + toRow, step);
        }
    } else {
        const Columns* columns = _columns.data();
        const EntityOrder::Place* places = order.Places().data();
        for (; first < last; ++first) Visit(first, columns[places[first].table], places[first].row, step);
    }
}

template <typename... Components>
template <typename Step>
void Query<Components...>::Visit(int number, const Columns& columns, int row, Step& step) {
    if constexpr (std::is_invocable_v<Step&, int, Components&...>) {
        step(number, std::get<Components*>(columns)[row]...);
    } else {
        step(std::get<Components*>(columns)[row]...);
    }
}
