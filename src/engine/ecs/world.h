#pragma once

#include <memory>
#include <span>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/ecs/archetype_table.h"
#include "engine/job/job_workers.h"
#include "engine/job/parallel_list.h"

class EntityOrder;

// Entities and their components. An entity keeps the component types that it was created with.
//
// Create and destroy entities only on the main thread, and never while a query visits them.
// Both can invalidate references to components.
class World {
public:
    explicit World(JobWorkers& workers) : _workers(workers) {}
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    template <typename... Components>
    Entity Create(Components... components);

    // Creates equal entities in consecutive rows.
    template <typename... Components>
    std::span<const Entity> CreateMany(int count, Components... components);

    // A template is an entity that no query sees.
    template <typename... Components>
    Entity CreateTemplate(Components... components);

    // The copy of a template is an ordinary entity.
    Entity Instantiate(Entity original);

    // Does nothing if the entity is gone.
    void Destroy(Entity entity);

    // Can be called in a parallel pass, unlike Destroy. The entity exists until DestroyWaiting.
    void DestroyLater(Entity entity) { _leaving.Append(entity); }
    // Destroys all entities that were passed to DestroyLater.
    void DestroyWaiting();

    bool Exists(Entity entity) const { return Find(entity); }

    template <typename Component>
    bool Has(Entity entity) const {
        return TryGet<Component>(entity);
    }

    // Null if the entity is gone or lacks the component.
    // In a parallel pass, Component must be const, and the pass must not write it.
    template <typename Component>
    Component* TryGet(Entity entity);
    template <typename Component>
    const Component* TryGet(Entity entity) const {
        return const_cast<World*>(this)->TryGet<const Component>(entity);
    }

    // Like TryGet, but throws AbsentError instead of returning null.
    template <typename Component>
    Component& Get(Entity entity);
    template <typename Component>
    const Component& Get(Entity entity) const {
        return const_cast<World*>(this)->Get<const Component>(entity);
    }

private:
    friend class EntityOrder;
    friend class QueryBase;
    struct Slot {
        ArchetypeTable* table = nullptr;
        int row = 0;
        int version = 1;
    };

    template <typename... Components>
    Entity Make(ArchetypeTable& table, Components&... components);
    template <typename... Components>
    ArchetypeTable& TableOf(bool templates);
    ArchetypeTable& TableOf(std::vector<ColumnType> types, bool templates);
    int AddRows(ArchetypeTable& table, int count);
    const Entity* NameRows(ArchetypeTable& table, int first, int count);
    void CloseHoles(ArchetypeTable& table);
    std::shared_ptr<EntityOrder> OrderOf(std::vector<const ArchetypeTable*> tables);
    void RefuseDuringWalk() const;
    [[noreturn]] static void ThrowWriteInPass(const std::type_info& component);
    [[noreturn]] static void ThrowAbsent(const std::type_info& component);

    const Slot* Find(Entity entity) const {
        const bool known = size_t(entity.index) < _slots.size() && _slots[entity.index].version == entity.version;
        return known ? &_slots[entity.index] : nullptr;
    }

    JobWorkers& _workers;
    std::vector<std::unique_ptr<ArchetypeTable>> _tables;
    // Per set of components, a table of entities and one of templates.
    std::vector<ArchetypeTable*> _tableOfCombination;
    std::vector<Slot> _slots;  // Indexed by Entity::index.
    std::vector<int> _freeSlots;
    std::vector<std::weak_ptr<EntityOrder>> _orders;
    ParallelList<Entity> _leaving;
    uint64_t _births = 0;
    int _walks = 0;  // The number of queries that visit entities now.
};

template <typename... Components>
Entity World::Create(Components... components) {
    return Make(TableOf<Components...>(false), components...);
}

template <typename... Components>
Entity World::CreateTemplate(Components... components) {
    return Make(TableOf<Components...>(true), components...);
}

template <typename... Components>
Entity World::Make(ArchetypeTable& table, Components&... components) {
    const int row = AddRows(table, 1);
    (new (table.Column<Components>() + row) Components(std::move(components)), ...);
    return *NameRows(table, row, 1);
}

template <typename... Components>
std::span<const Entity> World::CreateMany(int count, Components... components) {
    ArchetypeTable& table = TableOf<Components...>(false);
    const int first = AddRows(table, count);
    (std::uninitialized_fill_n(table.Column<Components>() + first, count, components), ...);
    return {NameRows(table, first, count), size_t(count)};
}

template <typename Component>
Component* World::TryGet(Entity entity) {
    if (!std::is_const_v<Component> && PassPart::Current) ThrowWriteInPass(typeid(Component));
    const Slot* slot = Find(entity);
    Component* column = slot ? slot->table->Column<Component>() : nullptr;
    return column ? column + slot->row : nullptr;
}

template <typename Component>
Component& World::Get(Entity entity) {
    if (Component* component = TryGet<Component>(entity)) return *component;
    ThrowAbsent(typeid(Component));
}

template <typename... Components>
ArchetypeTable& World::TableOf(bool templates) {
    const size_t combination = TypeIndexes<World>::Of<void(Components...)>() * 2 + templates;
    if (combination >= _tableOfCombination.size()) _tableOfCombination.resize(combination + 1);
    ArchetypeTable*& table = _tableOfCombination[combination];
    if (!table) table = &TableOf({ColumnType::Of<Components>()...}, templates);
    return *table;
}
