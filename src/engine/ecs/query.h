#pragma once

#include <algorithm>
#include <span>
#include <type_traits>
#include <vector>

#include "engine/ecs/world.h"
#include "engine/job/job_handle.h"

// Names components that an entity must not carry to be in a query.
template <typename... Components>
std::vector<uint32_t> Without() {
    return {ColumnType::IndexOf<Components>()...};
}

// The half of Query that does not depend on the components.
class QueryBase {
public:
    int Count();

    // The one entity there is; throws AbsentError when there is none or another.
    Entity Single();

protected:
    QueryBase(World& world, std::vector<uint32_t> with, std::vector<uint32_t> without);

    // Entities side by side in one table.
    struct Run {
        const ArchetypeTable* table;
        int row, count;
        int number;  // Of the first, in the query.

        template <typename Component>
        Component* Column() const {
            return table->template Column<std::remove_const_t<Component>>() + row;
        }
    };

    // Keeps the world as it is.
    class Walk {
    public:
        explicit Walk(QueryBase& query);
        ~Walk() { --_world._walks; }
        Walk(const Walk&) = delete;
        Walk& operator=(const Walk&) = delete;

    private:
        World& _world;
    };

    void Refresh();
    const std::vector<Run>& Runs() const { return _runs; }
    int RunOf(int number) const;
    JobWorkers& GetWorkers() const { return _world._workers; }

private:
    // A table that is being merged.
    struct Source {
        const ArchetypeTable* table;
        ArchetypeTable::Rows rows = {};  // The next ones.
        Birth birth = Birth::None;       // Of the first of them.

        void Start();
        int PassOlderThan(Birth other);
        void FindBirth();
    };

    bool Matches(const ArchetypeTable& table) const;
    void FindRuns();

    World& _world;
    std::vector<uint32_t> _with, _without;  // Component types.
    size_t _tablesSeen = 0;
    std::vector<Source> _sources;
    std::vector<Run> _runs;
    uint64_t _changes = 0;  // Of all sources, when the runs were found.
};

// All entities that carry the components, in the order of their creation. The list says what a walk reads and writes:
//
//     Query<Position, const Speed> movers(world);
//     movers.ForEach([](Position& position, const Speed& speed) { position.x += speed.x; });
//
// Where a step takes an int before the components, it is the entity's number in the query. The entity itself can stand
// among the components, as const Entity.
template <typename... Components>
class Query : public QueryBase {
    static_assert(!(std::is_same_v<Components, Entity> || ...), "a walk changes no entity's name: const Entity");

public:
    explicit Query(World& world, std::vector<uint32_t> without = {})
        : QueryBase(world, {ColumnType::IndexOf<Components>()...}, std::move(without)) {}

    template <typename Step>
    void ForEach(Step&& step);

    // The workers share the entities. A step writes to its own entity; what it has to tell beyond goes into parallel
    // containers and World::DestroyLater, which put it in the order of the entities.
    template <typename Step>
    JobHandle ForEachParallel(Step&& step);

    // One component of all entities, side by side, until the world changes. Copied into `copy` only when the entities
    // do not lie side by side themselves.
    template <typename Component>
    std::span<const Component> Column(std::vector<Component>& copy);

private:
    template <typename Step>
    void WalkNumbers(int first, int last, Step& step) const;
    template <typename Step>
    static void WalkRows(int number, int count, Step& step, Components*... columns);
};

template <typename... Components>
template <typename Step>
void Query<Components...>::ForEach(Step&& step) {
    Walk walk(*this);
    WalkNumbers(0, Count(), step);
}

template <typename... Components>
template <typename Step>
JobHandle Query<Components...>::ForEachParallel(Step&& step) {
    Walk walk(*this);
    GetWorkers().Run(Count(), [&](int first, int last) { WalkNumbers(first, last, step); });
    return {};
}

template <typename... Components>
template <typename Step>
void Query<Components...>::WalkNumbers(int first, int last, Step& step) const {
    for (int i = RunOf(first); first < last; ++i) {
        const Run& run = Runs()[i];
        const int skipped = first - run.number;
        const int count = std::min(last - first, run.count - skipped);
        WalkRows(first, count, step, run.template Column<Components>() + skipped...);
        first += count;
    }
}

template <typename... Components>
template <typename Step>
void Query<Components...>::WalkRows(int number, int count, Step& step, Components*... columns) {
    for (int i = 0; i < count; ++i) {
        if constexpr (std::is_invocable_v<Step&, int, Components&...>) {
            step(number + i, columns[i]...);
        } else {
            step(columns[i]...);
        }
    }
}

template <typename... Components>
template <typename Component>
std::span<const Component> Query<Components...>::Column(std::vector<Component>& copy) {
    static_assert((std::is_same_v<Component, std::remove_const_t<Components>> || ...));
    Refresh();
    if (Runs().size() == 1) return {Runs()[0].template Column<Component>(), size_t(Runs()[0].count)};
    copy.clear();
    for (const Run& run : Runs()) {
        const Component* values = run.template Column<Component>();
        copy.insert(copy.end(), values, values + run.count);
    }
    return copy;
}
