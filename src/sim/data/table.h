#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>
#include <vector>

// The rows of one table in their order. A look-up that finds nothing gives null.
template <typename Row>
class Table {
public:
    Table() = default;
    explicit Table(std::vector<Row> rows);

    // The row at that position, which is its id.
    const Row* At(int id) const { return size_t(id) < _rows.size() ? &_rows[size_t(id)] : nullptr; }

    // Of tables whose rows have a key.
    const Row* Find(std::string_view key) const;

    const std::vector<Row>& Rows() const { return _rows; }
    auto begin() const { return _rows.begin(); }
    auto end() const { return _rows.end(); }

private:
    std::vector<Row> _rows;
    std::vector<uint32_t> _byKey;  // Positions, in the order of the keys.
};

// The places of the keys in their order. Says so when one stands twice.
std::vector<uint32_t> SortKeys(const std::vector<std::string_view>& keys, std::string_view table);

template <typename Row>
Table<Row>::Table(std::vector<Row> rows) : _rows(std::move(rows)) {
    if constexpr (requires(const Row& row) { row.Key(); }) {
        std::vector<std::string_view> keys;
        for (const Row& row : _rows) keys.push_back(row.Key());
        _byKey = SortKeys(keys, Row::Table);
    }
}

template <typename Row>
const Row* Table<Row>::Find(std::string_view key) const {
    const auto keyOf = [this](uint32_t position) { return _rows[position].Key(); };
    const auto found = std::ranges::lower_bound(_byKey, key, {}, keyOf);
    return found != _byKey.end() && keyOf(*found) == key ? &_rows[*found] : nullptr;
}
