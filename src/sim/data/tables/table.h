#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>
#include <vector>

// Each row type has the name of its table in `Table`. The members described below are optional.

// `Key()`: the text by which a row is found.
template <typename Row>
concept KeyedRow = requires(const Row& row) {
    row.Key();
};

// `ByPosition`: the id of each row is its position in the table.
template <typename Row>
concept RowByPosition = Row::ByPosition;

// `id`: the number by which a row is found. Without `ByPosition`, the ids may have gaps and come in any order.
template <typename Row>
concept RowById = !RowByPosition<Row> && requires(const Row& row) {
    row.id;
};

// `Local`: the table has a file of its own and is not in Common.json.
template <typename Row>
concept LocalRow = Row::Local;

// The common base of all tables: indexes the rows by id and by key.
class TableIndex {
public:
    virtual ~TableIndex() = default;

protected:
    static constexpr size_t Nowhere = SIZE_MAX;

    void IndexIds(const std::vector<int>& ids);
    void IndexKeys(const std::vector<std::string_view>& keys, std::string_view table);  // Logs a repeated key.
    size_t PlaceOfId(int id) const;

    std::vector<std::pair<int, uint32_t>> _byId;
    std::vector<uint32_t> _byKey;
};

// The rows of one table. A search returns null if there is no such row.
template <typename Row>
class Table final : public TableIndex {
public:
    Table() = default;
    explicit Table(std::vector<Row> rows);

    // The row with this id. In a table without ids: the row at this position.
    const Row* At(int id) const;

    // Only for tables whose rows have a key.
    const Row* Find(std::string_view key) const;

    size_t PlaceOf(const Row& row) const { return size_t(&row - _rows.data()); }

    const std::vector<Row>& Rows() const { return _rows; }
    auto begin() const { return _rows.begin(); }
    auto end() const { return _rows.end(); }

private:
    std::vector<Row> _rows;
};

template <typename Row>
Table<Row>::Table(std::vector<Row> rows) : _rows(std::move(rows)) {
    if constexpr (RowById<Row>) {
        std::vector<int> ids(_rows.size());
        for (size_t place = 0; place < ids.size(); ++place) ids[place] = _rows[place].id;
        IndexIds(ids);
    }
    if constexpr (KeyedRow<Row>) {
        std::vector<std::string_view> keys(_rows.size());
        for (size_t place = 0; place < keys.size(); ++place) keys[place] = _rows[place].Key();
        IndexKeys(keys, Row::Table);
    }
}

template <typename Row>
const Row* Table<Row>::At(int id) const {
    const size_t place = RowById<Row> ? PlaceOfId(id) : size_t(id);
    return place < _rows.size() ? &_rows[place] : nullptr;
}

template <typename Row>
const Row* Table<Row>::Find(std::string_view key) const {
    const auto keyOf = [this](uint32_t position) { return _rows[position].Key(); };
    const auto found = std::ranges::lower_bound(_byKey, key, {}, keyOf);
    return found != _byKey.end() && keyOf(*found) == key ? &_rows[*found] : nullptr;
}
