#pragma once

#include <span>
#include <vector>

#include "engine/ecs/column_type.h"
#include "engine/ecs/entity.h"

// All entities that carry the same components: a row each, in the order of their creation, and a column for each
// component. A removed entity leaves a hole, so that the others stay in order and mostly where they are.
class EntityTable {
public:
    struct Rows {
        int first = 0, last = 0;
        bool Empty() const { return first == last; }
    };

    // A column of every table, as is Entity: counts the entities of the world.
    struct Birth {
        uint64_t number;
    };

    // A table of templates names the one for their copies.
    explicit EntityTable(std::vector<ColumnType> types, EntityTable* copies = nullptr);
    ~EntityTable();
    EntityTable(const EntityTable&) = delete;
    EntityTable& operator=(const EntityTable&) = delete;

    bool HoldsTemplates() const { return _copies; }
    EntityTable& Copies() { return _copies ? *_copies : *this; }

    // Whether it is the one for these components, given in the order of their indexes.
    bool Holds(std::span<const ColumnType> types) const;
    bool Has(uint32_t type) const { return ColumnOf(type); }

    // None where the entities do not carry it.
    template <typename T>
    T* Column() const { return static_cast<T*>(ColumnOf(ColumnType::IndexOf<T>())); }
    void* ColumnOf(uint32_t type) const { return type < _columns.size() ? _columns[type] : nullptr; }
    int RowCount() const { return _rowCount; }

    // Behind all others; gives the first. The caller fills every column.
    int AddRows(int count);
    void CopyRow(int row, const EntityTable& from, int fromRow);
    void RemoveRow(int row);

    // The first unbroken stretch from a row on, then the next: from its end on.
    Rows NextRows(int row) const;

    // Gives the first row that has moved.
    bool HasManyHoles() const { return int(_holes.size()) * 8 > _rowCount; }
    int CloseHoles();

private:
    void Grow(int capacity);

    std::vector<ColumnType> _types;
    std::vector<void*> _columns;  // By the index of the type.
    int _rowCount = 0, _capacity = 0;
    std::vector<int> _holes;  // In order.
    EntityTable* _copies;
};
