#pragma once

#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/log.h"
#include "engine/record/record.h"
#include "engine/text/named_enum.h"
#include "engine/text/numbers.h"
#include "engine/text/strings.h"

// Reads records from comma-separated text. Throws std::invalid_argument if a cell does not fit its field.
namespace CSVSerializer {

using Row = std::vector<std::string>;
using Places = std::map<std::string, size_t, std::less<>>;

// In quotes, "" and \" mean a quote, and \n a line feed.
// Empty lines are dropped, and so is an empty last cell without quotes.
std::vector<Row> ParseCSV(std::string_view text, char separator = ',');

// Maps headers to columns. "Max Level" is also found as "maxlevel".
Places ColumnsOf(const std::vector<Row>& rows);

// Maps the ids in `idColumn` to their rows. Leaves out the first row, and rows with an empty id.
Places RowsById(const std::vector<Row>& rows, size_t idColumn);

[[noreturn]] void FailCell(std::string_view cell);
bool ParseFlag(std::string_view cell);
int64_t RoundCell(std::string_view cell);

// Reads a cell into a field. An empty cell leaves the field as it is.
template <typename T>
void SetValue(T& field, std::string_view cell) {
    if (cell.empty()) return;
    if constexpr (std::is_same_v<T, std::string>) {
        field = cell;
    } else if constexpr (requires { field.emplace_back(); }) {
        field.clear();
        for (const std::string_view piece : Miscs::Split(cell, ',')) {
            typename T::value_type element{};
            if (piece.empty() && !std::is_same_v<decltype(element), std::string>) FailCell(cell);
            SetValue(element, piece);
            field.push_back(std::move(element));
        }
    } else if constexpr (std::is_same_v<T, bool>) {
        field = ParseFlag(cell);
    } else if constexpr (NamedEnum<T>) {
        const auto member = ParseEnum<T>(Miscs::Trim(cell));
        if (!member) FailCell(cell);
        field = *member;
    } else {
        const bool isRounded = std::is_integral_v<T> && std::is_signed_v<T> && cell.find('.') != cell.npos;
        if (!TypeParse::TryParse(isRounded ? std::to_string(RoundCell(cell)) : Miscs::Trim(cell), field))
            FailCell(cell);
    }
}

// Reads one record from each row after the first, which names the columns.
template <Recorded T>
std::vector<T> Deserialize(const std::vector<Row>& rows) {
    const Places columns = ColumnsOf(rows);
    std::vector<T> records(rows.size() - 1);
    for (size_t place = 0; place < records.size(); ++place) {
        const Row& row = rows[place + 1];
        ForEachField<T>([&](auto field) {
            const auto column = columns.find(field.name);
            if (column != columns.end() && column->second < row.size())
                SetValue(field.Of(records[place]), row[column->second]);
        });
    }
    return records;
}

template <Recorded T>
std::vector<T> Deserialize(std::string_view text) {
    return Deserialize<T>(ParseCSV(text));
}

// Reads one record from a table with a row for each field.
template <Recorded T>
T DeserializeIdValue(const std::vector<Row>& rows, size_t idColumn = 0, size_t valueColumn = 1) {
    const Places places = RowsById(rows, idColumn);
    T record{};
    ForEachField<T>([&](auto field) {
        const auto place = places.find(field.name);
        if (place == places.end()) return LogInfo("Miss {}", field.name);
        const Row& row = rows[place->second];
        if (valueColumn < row.size()) SetValue(field.Of(record), row[valueColumn]);
    });
    return record;
}

}  // namespace CSVSerializer
