#include "engine/ecs/world.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/absent_error.h"
#include "engine/base/type_name.h"
#include "engine/ecs/entity_order.h"

Entity World::Instantiate(Entity original) {
    const Slot* from = Find(original);
    if (!from) throw AbsentError("entity to copy");
    ArchetypeTable& table = from->table->Copies();
    const int row = AddRows(table, 1);
    table.CopyRow(row, *from->table, from->row);
    return *NameRows(table, row, 1);
}

void World::Destroy(Entity entity) {
    const Slot* found = Find(entity);
    if (!found) return;
    RefuseDuringWalk();
    ArchetypeTable& table = *found->table;
    table.RemoveRow(found->row);
    ++_slots[entity.index].version;
    _freeSlots.push_back(entity.index);
    if (table.HasManyHoles()) CloseHoles(table);
}

void World::DestroyWaiting() {
    for (const Entity entity : _leaving) Destroy(entity);
    _leaving.Clear();
}

ArchetypeTable& World::TableOf(std::vector<ColumnType> types, bool templates) {
    std::ranges::sort(types, {}, &ColumnType::index);
    if (std::ranges::adjacent_find(types, {}, &ColumnType::index) != types.end()) {
        throw std::logic_error("an entity carries a component once");
    }
    for (const auto& table : _tables) {
        if (table->HoldsTemplates() == templates && table->Holds(types)) return *table;
    }
    ArchetypeTable* copies = templates ? &TableOf(types, false) : nullptr;
    return *_tables.emplace_back(std::make_unique<ArchetypeTable>(std::move(types), copies));
}

int World::AddRows(ArchetypeTable& table, int count) {
    RefuseDuringWalk();
    return table.AddRows(count);
}

const Entity* World::NameRows(ArchetypeTable& table, int first, int count) {
    Entity* entities = table.Column<Entity>();
    Birth* births = table.Column<Birth>();
    for (int row = first; row < first + count; ++row) {
        if (_freeSlots.empty()) {
            _freeSlots.push_back(int(_slots.size()));
            _slots.emplace_back();
        }
        const int index = _freeSlots.back();
        _freeSlots.pop_back();
        Slot& slot = _slots[index];
        slot.table = &table;
        slot.row = row;
        entities[row] = {index, slot.version};
        births[row] = Birth{_births++};
    }
    return entities + first;
}

void World::CloseHoles(ArchetypeTable& table) {
    const Entity* entities = table.Column<Entity>();
    for (int row = table.CloseHoles(); row < table.RowCount(); ++row) _slots[entities[row].index].row = row;
}

std::shared_ptr<EntityOrder> World::OrderOf(std::vector<const ArchetypeTable*> tables) {
    std::erase_if(_orders, [](const auto& order) { return order.expired(); });
    for (const auto& held : _orders) {
        if (auto order = held.lock(); order->Tables() == tables) return order;
    }
    auto order = std::make_shared<EntityOrder>(*this, std::move(tables));
    _orders.push_back(order);
    return order;
}

void World::RefuseDuringWalk() const {
    if (_walks > 0 || PassPart::Current)
        throw std::logic_error("entities come and go outside of walks: use DestroyLater");
}

void World::ThrowWriteInPass(const std::type_info& component) {
    throw std::logic_error("a parallel step only reads other entities: ask for a const " + TypeName(component));
}

void World::ThrowAbsent(const std::type_info& component) { throw AbsentError(TypeName(component)); }
