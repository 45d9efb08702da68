#pragma once

#include <bit>
#include <cstddef>
#include <functional>
#include <utility>
#include <vector>

// A hash table from keys to their places in a separate array. Clear keeps the memory.
template <typename Key>
class KeyIndex {
public:
    static constexpr int Absent = -1;

    int Find(const Key& key) const { return _cells[CellOf(key)].place; }

    // The key's place. A new key is added with the place Absent, which the caller must then set.
    int& operator[](const Key& key) {
        if (size_t(_count) * 2 >= _cells.size()) Widen();
        Cell& cell = _cells[CellOf(key)];
        if (cell.place == Absent) {
            cell.key = key;
            ++_count;
        }
        return cell.place;
    }

    // `key` must exist.
    void Remove(const Key& key) {
        size_t hole = CellOf(key);
        for (size_t i = Next(hole); _cells[i].place != Absent; i = Next(i)) {
            // An entry that was pushed past the hole by a collision moves into it.
            const size_t pushed = (i - Wanted(_cells[i].key)) & Mask();
            if (pushed >= ((i - hole) & Mask())) {
                _cells[hole] = _cells[i];
                hole = i;
            }
        }
        _cells[hole].place = Absent;
        --_count;
    }

    void Clear() {
        for (Cell& cell : _cells) cell.place = Absent;
        _count = 0;
    }

private:
    struct Cell {
        Key key = {};
        int place = Absent;
    };

    size_t Mask() const { return _cells.size() - 1; }
    size_t Next(size_t cell) const { return (cell + 1) & Mask(); }

    // Multiplies to spread the keys over the table, because std::hash of a number is the number itself.
    size_t Wanted(const Key& key) const {
        return std::hash<Key>()(key) * 0x9E3779B97F4A7C15u >> (64 - std::countr_zero(_cells.size()));
    }

    // The key's cell, or the free cell where it belongs.
    size_t CellOf(const Key& key) const {
        size_t cell = Wanted(key);
        while (_cells[cell].place != Absent && !(_cells[cell].key == key)) cell = Next(cell);
        return cell;
    }

    void Widen() {
        const std::vector<Cell> cells = std::exchange(_cells, std::vector<Cell>(_cells.size() * 2));
        for (const Cell& cell : cells) {
            if (cell.place != Absent) _cells[CellOf(cell.key)] = cell;
        }
    }

    std::vector<Cell> _cells = std::vector<Cell>(16);  // A power of two, never more than half full.
    int _count = 0;
};
