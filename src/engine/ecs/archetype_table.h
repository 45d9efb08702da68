#pragma once

#include <span>
#include <vector>

#include "engine/ecs/column_type.h"
#include "engine/ecs/entity.h"

// An entity's number in the order of creation.
enum class Birth : uint64_t { None = UINT64_MAX };

// Entities with the same components, in the order of creation. Removed entities leave holes.
class ArchetypeTable {
public:
    // The rows [first, last), without a hole among them.
    struct Rows {
        int first, last;
        int holesBefore;
        bool Empty() const { return first == last; }
    };

    // For a table of templates, `copies` is the table of the entities made from them.
    explicit ArchetypeTable(std::vector<ColumnType> types, ArchetypeTable* copies = nullptr);
    ~ArchetypeTable();
    ArchetypeTable(const ArchetypeTable&) = delete;
    ArchetypeTable& operator=(const ArchetypeTable&) = delete;

    bool HoldsTemplates() const { return _copies; }
    ArchetypeTable& Copies() { return _copies ? *_copies : *this; }

    // Whether the table has exactly these components. `types` must be sorted by index.
    bool Holds(std::span<const ColumnType> types) const;
    bool Has(uint32_t type) const { return ColumnOf(type); }

    // Null if the entities lack this component.
    template <typename T>
    T* Column() const {
        return static_cast<T*>(ColumnOf(ColumnType::IndexOf<T>()));
    }
    int RowCount() const { return _rowCount; }

    // Grows whenever entities are added or removed.
    uint64_t ChangeCount() const { return _changeCount; }

    // Appends rows and returns the first. The caller must construct the values in every column.
    int AddRows(int count);
    void CopyRow(int row, const ArchetypeTable& from, int fromRow);
    void RemoveRow(int row);

    // FirstRows and NextRows skip the holes. After the last row, they return an empty range.
    Rows FirstRows() const { return NextRows({0, 0, 0}); }
    Rows NextRows(Rows rows) const;

    bool HasManyHoles() const { return int(_holes.size()) * 8 > _rowCount; }
    // Moves the entities together. Returns the first row that has changed.
    int CloseHoles();

private:
    void* ColumnOf(uint32_t type) const { return type < _columns.size() ? _columns[type] : nullptr; }
    void Grow(int capacity);

    std::vector<ColumnType> _types;
    std::vector<void*> _columns;  // Indexed by component type.
    int _rowCount = 0, _capacity = 0;
    uint64_t _changeCount = 0;
    std::vector<int> _holes;  // Sorted.
    ArchetypeTable* _copies;
};
