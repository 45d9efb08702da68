#pragma once

#include <span>
#include <vector>

#include "engine/ecs/column_type.h"
#include "engine/ecs/entity.h"

// Counts the entities of a world in the order of their creation. Every table has it for a column, and Entity.
enum class Birth : uint64_t { None = UINT64_MAX };

// All entities that carry the same components: a row each, in the order of their creation, and a column for each
// component. A removed entity leaves a hole, so that the others stay in order and mostly where they are.
class ArchetypeTable {
public:
    // Rows without a hole among them.
    struct Rows {
        int first, last;
        int holesBefore;
        bool Empty() const { return first == last; }
    };

    // A table of templates names the one for their copies.
    explicit ArchetypeTable(std::vector<ColumnType> types, ArchetypeTable* copies = nullptr);
    ~ArchetypeTable();
    ArchetypeTable(const ArchetypeTable&) = delete;
    ArchetypeTable& operator=(const ArchetypeTable&) = delete;

    bool HoldsTemplates() const { return _copies; }
    ArchetypeTable& Copies() { return _copies ? *_copies : *this; }

    // Whether it is the one for these components, given in the order of their indexes.
    bool Holds(std::span<const ColumnType> types) const;
    bool Has(uint32_t type) const { return ColumnOf(type); }

    // Null where the entities do not carry it.
    template <typename T>
    T* Column() const {
        return static_cast<T*>(ColumnOf(ColumnType::IndexOf<T>()));
    }
    int RowCount() const { return _rowCount; }

    // Grows with every entity that comes or goes.
    uint64_t ChangeCount() const { return _changeCount; }

    // Behind all others; gives the first. The caller fills every column.
    int AddRows(int count);
    void CopyRow(int row, const ArchetypeTable& from, int fromRow);
    void RemoveRow(int row);

    // All rows, from one hole to the next; empty at the end.
    Rows FirstRows() const { return NextRows({0, 0, 0}); }
    Rows NextRows(Rows rows) const;

    // Closing them gives the first row that has moved.
    bool HasManyHoles() const { return int(_holes.size()) * 8 > _rowCount; }
    int CloseHoles();

private:
    void* ColumnOf(uint32_t type) const { return type < _columns.size() ? _columns[type] : nullptr; }
    void Grow(int capacity);

    std::vector<ColumnType> _types;
    std::vector<void*> _columns;  // By the index of the type.
    int _rowCount = 0, _capacity = 0;
    uint64_t _changeCount = 0;
    std::vector<int> _holes;  // In order.
    ArchetypeTable* _copies;
};
