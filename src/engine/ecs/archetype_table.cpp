/*
 * Stores each component type in its own block of raw memory, where the same row across the blocks
 * makes up one entity. RemoveRow destroys the values but leaves the row as a hole, and walking
 * with FirstRows and NextRows passes over it, so that only living values are moved or destroyed.
 * Rows keep their numbers until CloseHoles shifts them down.
 */
#include "engine/ecs/archetype_table.h"

#include <algorithm>
#include <new>

namespace {

constexpr std::align_val_t ColumnAlignment{64};

std::byte* At(void* column, const ColumnType& type, int row) {
    return static_cast<std::byte*>(column) + row * type.size;
}

}  // namespace

ArchetypeTable::ArchetypeTable(std::vector<ColumnType> types, ArchetypeTable* copies)
    : _types(std::move(types)), _copies(copies) {
    _types.push_back(ColumnType::Of<Entity>());
    _types.push_back(ColumnType::Of<Birth>());
    // Types with the indexes 0, 3 and 7 need eight slots. The five others stay null, by which
    // ColumnOf shows that a component is absent.
    for (const ColumnType& type : _types) _columns.resize(std::max<size_t>(_columns.size(), type.index + 1));
    Grow(16);
}

ArchetypeTable::~ArchetypeTable() {
    for (const ColumnType& type : _types) {
        void* column = _columns[type.index];
        for (Rows rows = FirstRows(); !rows.Empty(); rows = NextRows(rows)) {
            type.destroy(At(column, type, rows.first), rows.last - rows.first);
        }
        ::operator delete(column, ColumnAlignment);
    }
}

bool ArchetypeTable::Holds(std::span<const ColumnType> types) const {
    // Leaves out Entity and Birth, which the constructor puts last.
    return std::ranges::equal(types, std::span(_types).first(_types.size() - 2), {}, &ColumnType::index,
                              &ColumnType::index);
}

int ArchetypeTable::AddRows(int count) {
    // Grow must run before _rowCount rises, because it moves the rows up to that count and the new
    // ones are still raw memory.
    if (_rowCount + count > _capacity) Grow(std::max(_capacity * 2, _rowCount + count));
    const int first = _rowCount;
    _rowCount += count;
    ++_changeCount;
    return first;
}

void ArchetypeTable::CopyRow(int row, const ArchetypeTable& from, int fromRow) {
    for (const ColumnType& type : _types) {
        type.copy(At(_columns[type.index], type, row), At(from._columns[type.index], type, fromRow));
    }
}

void ArchetypeTable::RemoveRow(int row) {
    for (const ColumnType& type : _types) type.destroy(At(_columns[type.index], type, row), 1);
    _holes.insert(std::lower_bound(_holes.begin(), _holes.end(), row), row);
    ++_changeCount;
}

ArchetypeTable::Rows ArchetypeTable::NextRows(Rows rows) const {
    int row = rows.last;
    size_t hole = rows.holesBefore;
    // With six rows and the holes 2 and 3, the range [0, 2) leads to [4, 6), and that to the empty
    // [6, 6).
    for (; hole < _holes.size() && _holes[hole] == row; ++hole) ++row;
    return {row, hole < _holes.size() ? _holes[hole] : _rowCount, int(hole)};
}

int ArchetypeTable::CloseHoles() {
    // Needs at least one hole. With six rows and the holes 1 and 3, row 2 moves to 1, then rows 4
    // and 5 move to 2 and 3, which leaves four rows.
    const int firstMoved = _holes.front();
    int end = firstMoved;
    for (Rows rows = NextRows({0, firstMoved, 0}); !rows.Empty(); rows = NextRows(rows)) {
        const int count = rows.last - rows.first;
        for (const ColumnType& type : _types) {
            void* column = _columns[type.index];
            type.move(At(column, type, end), At(column, type, rows.first), count);
        }
        end += count;
    }
    _rowCount = end;
    _holes.clear();
    return firstMoved;
}

void ArchetypeTable::Grow(int capacity) {
    for (const ColumnType& type : _types) {
        void*& column = _columns[type.index];
        void* wider = ::operator new(size_t(capacity) * type.size, ColumnAlignment);
        for (Rows rows = FirstRows(); !rows.Empty(); rows = NextRows(rows)) {
            type.move(At(wider, type, rows.first), At(column, type, rows.first), rows.last - rows.first);
        }
        ::operator delete(column, ColumnAlignment);
        column = wider;
    }
    _capacity = capacity;
}
