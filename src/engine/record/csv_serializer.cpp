#include "engine/record/csv_serializer.h"

#include <cmath>
#include <utility>

namespace CSVSerializer {
namespace {

// Takes the rest of a quoted text, and its closing quote. False if that quote is missing.
bool TakeQuoted(std::string_view& text, std::string& cell) {
    while (!text.empty()) {
        const bool isEscape = text.starts_with("\"\"") || text.starts_with("\\\"") || text.starts_with("\\n");
        const char character = text[isEscape];
        text.remove_prefix(1 + isEscape);
        if (character == '"' && !isEscape) return true;
        cell += isEscape && character == 'n' ? '\n' : character;
    }
    return false;
}

void AddOnce(Places& places, std::string_view name, size_t place) {
    if (!places.emplace(name, place).second) throw std::invalid_argument(fmt::format("{} stands there twice", name));
}

}  // namespace

std::vector<Row> ParseCSV(std::string_view text, char separator) {
    std::vector<Row> rows;
    Row row;
    std::string cell;
    const auto endCell = [&] { row.push_back(std::exchange(cell, {})); };
    const auto endRow = [&] {
        if (!cell.empty()) endCell();
        if (!row.empty()) rows.push_back(std::exchange(row, {}));
    };
    while (!text.empty()) {
        const char character = text.front();
        text.remove_prefix(1);
        if (character == '\r' || character == '\n') {
            endRow();
        } else if (character == separator) {
            endCell();
        } else if (character != '"') {
            cell += character;
        } else if (TakeQuoted(text, cell)) {
            endCell();
            text.remove_prefix(text.starts_with(separator));
        }
    }
    endRow();
    return rows;
}

Places ColumnsOf(const std::vector<Row>& rows) {
    if (rows.empty()) throw std::invalid_argument("no row names the columns");
    Places columns;
    for (size_t column = 0; column < rows[0].size(); ++column) {
        AddOnce(columns, rows[0][column], column);
        std::string plain = Miscs::ToLower(rows[0][column]);
        std::erase_if(plain, [](char c) { return (c < 'a' || c > 'z') && (c < '0' || c > '9'); });
        columns.emplace(plain, column);
    }
    return columns;
}

Places RowsById(const std::vector<Row>& rows, size_t idColumn) {
    Places places;
    for (size_t place = 1; place < rows.size(); ++place) {
        if (idColumn >= rows[place].size()) throw std::invalid_argument(fmt::format("row {} has no id", place + 1));
        const std::string_view id = rows[place][idColumn];
        if (!id.empty()) AddOnce(places, id.substr(0, id.find_last_not_of(' ') + 1), place);
    }
    return places;
}

void FailCell(std::string_view cell) { throw std::invalid_argument(fmt::format("{} does not fit its column", cell)); }

bool ParseFlag(std::string_view cell) {
    const std::string word = Miscs::ToLower(Miscs::Trim(cell));
    if (word != "true" && word != "false") FailCell(cell);
    return word == "true";
}

int64_t RoundCell(std::string_view cell) {
    float number = 0;
    if (!TypeParse::TryParse(Miscs::Trim(cell), number) || !(std::abs(number) < 0x1p63f)) FailCell(cell);
    return std::llrint(number);  // Rounds halves to the even number.
}

}  // namespace CSVSerializer
