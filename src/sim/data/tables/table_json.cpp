/*
 * Converts tables between JSON and rows in memory without knowing the row types: each Cell tells
 * its kind at run time, and the functions here call each other for nested lists and records.
 * ReadTableJson fills the rows from the member "content", and WriteTableJson wraps them in it
 * again. A null in a list or a number without an enumerator makes the reader fail.
 */
#include "sim/data/tables/table_json.h"

#include <cmath>

#include "engine/record/json_reader.h"
#include "engine/record/json_writer.h"
#include "sim/math/fix.h"

namespace {

void ReadCellJson(JsonReader& json, Cell cell);

// Takes a copy of the reader, so that the original stays at the beginning of the list.
size_t CountJsonElements(JsonReader json) {
    size_t count = 0;
    // Skip passes over an element as a whole, so [[1, 2], [3]] counts 2.
    for (json.BeginArray(); json.NextElement(); json.Skip()) ++count;
    return count;
}

void ReadListJson(JsonReader& json, Cell list) {
    // The list gets its size before its elements are read, as list[place] must exist by then.
    // Therefore the reader goes over the list twice.
    list.Reset(CountJsonElements(json));
    json.BeginArray();
    for (size_t place = 0; json.NextElement(); ++place) {
        if (json.TakeNull()) json.Fail("a list holds no null");
        ReadCellJson(json, list[place]);
    }
}

void ReadRecordJson(JsonReader& json, Cell record) {
    // Clears first, as columns that are absent or null are not written below.
    record.Clear();
    std::string_view name;
    for (json.BeginObject(); json.NextMember(name);) {
        const std::optional<Cell> cell = record.Find(name);
        // The value of an unknown column must still be consumed, or the reader would not reach the
        // next name.
        if (!cell)
            json.Skip();
        else if (!json.TakeNull())
            ReadCellJson(json, *cell);
    }
    // Comes last, because the columns can stand in any order in the JSON.
    record.Complete();
}

void ReadCellJson(JsonReader& json, Cell cell) {
    switch (cell.Kind()) {
        case CellKind::Bool:
            cell.As<bool>() = json.Bool();
            break;
        case CellKind::Int:
            // Integer gets the limits of int, so that the cast loses nothing.
            cell.As<int>() = int(json.Integer(INT32_MIN, INT32_MAX));
            break;
        case CellKind::Long:
            cell.As<int64_t>() = json.Integer();
            break;
        case CellKind::Float:
            cell.As<float>() = json.Float();
            break;
        case CellKind::Fix:
            cell.As<Fix>() = Fix(json.Double());
            break;
        case CellKind::Text:
            cell.As<std::string>() = json.Text();
            break;
        case CellKind::Enum:
            if (!cell.SetEnumerator(int(json.Integer(INT32_MIN, INT32_MAX)))) json.Fail("no kind has this number");
            break;
        case CellKind::List:
            return ReadListJson(json, cell);
        case CellKind::Record:
            return ReadRecordJson(json, cell);
    }
}

void WriteCellJson(JsonWriter& json, Cell cell) {
    switch (cell.Kind()) {
        case CellKind::Bool:
            return json.Bool(cell.As<bool>());
        case CellKind::Int:
            return json.Integer(cell.As<int>());
        case CellKind::Long:
            return json.Integer(cell.As<int64_t>());
        case CellKind::Float:
            return json.Float(cell.As<float>());
        case CellKind::Fix:
            // Rounds to four decimals: 0.29998 becomes 2999.8, then 3000, and is written as 0.3.
            return json.Double(std::round(double(cell.As<Fix>()) * 10000) / 10000);
        case CellKind::Text:
            return json.Text(cell.As<std::string>());
        case CellKind::Enum:
            return json.Integer(cell.Enumerator());
        case CellKind::List:
            json.BeginArray();
            for (size_t place = 0; place < cell.Count(); ++place) WriteCellJson(json, cell[place]);
            return json.EndArray();
        case CellKind::Record:
            json.BeginObject();
            // Writes each column, even if it is zero or empty, in the order of the type.
            for (const TableColumn& column : cell.Type().columns) {
                json.Name(column.name);
                WriteCellJson(json, cell[column]);
            }
            return json.EndObject();
    }
}

}  // namespace

void ReadTableJson(std::string_view text, Cell rows, std::string_view table) {
    JsonReader json(text, table);
    std::string_view name;
    // If "content" is absent or null, the rows stay as the caller passed them.
    for (json.BeginObject(); json.NextMember(name);) {
        if (name != "content")
            json.Skip();
        else if (!json.TakeNull())
            ReadListJson(json, rows);
    }
}

std::string WriteTableJson(Cell rows) {
    JsonWriter json;
    json.BeginObject();
    json.Name("content");
    WriteCellJson(json, rows);
    json.EndObject();
    return json.Take();
}
