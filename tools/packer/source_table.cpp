/*
 * Builds tables from the JSON files of a folder, one for each file name. The constructor reads a
 * file, makes rows of its objects, resolving "like" and "for_each", and sorts them by id; the
 * lookups and checks work on the result. Cells are pointers into the JSON document of the table,
 * so that document must live as long as the rows. CheckColumns relies on `readColumns`, which the
 * constructor does not fill, so it belongs after the reading of the tables.
 */
#include "packer/source_table.h"

#include <algorithm>
#include <iterator>

namespace {

// Columns that exist only in the source.
const std::set<std::string> OwnColumns = {"name", "like", "for_each"};

// Columns that a row does not inherit from the row that it is `like`.
const std::set<std::string> Identity = {"id", "key", "name", "like"};

// Gives an empty text both for a missing column and for a value that is no text.
std::string TextOf(const rapidjson::Value& row, const char* column) {
    const auto cell = row.FindMember(column);
    return cell != row.MemberEnd() && cell->value.IsString() ? cell->value.GetString() : "";
}

SourceRow ReadRow(const SourceTable& table, const rapidjson::Value& json, Problems& problems) {
    SourceRow row;
    // The first of these columns that holds a text gives the key, so their order decides if a row
    // has several.
    for (const char* column : {"key", "soldier_key_prefix", "building_key", "season_key"}) {
        if (row.key.empty()) row.key = TextOf(json, column);
    }
    row.name = json.HasMember("name") ? TextOf(json, "name") : row.key;
    // The place in the table, from 0, serves as the id until a whole number in the column "id"
    // replaces it.
    row.id = int(table.rows.size());
    if (const std::string model = TextOf(json, "like"); !model.empty()) {
        // The table holds only the rows above at this point, so rows cannot be like each other in
        // a circle. The cells found there include what that row inherited itself, so chains work.
        const auto found = std::ranges::find(table.rows, model, &SourceRow::name);
        if (found == table.rows.end())
            problems.Add(table.file, row.name, "like", "no row above is called {}", model);
        else
            std::ranges::copy_if(found->cells, std::inserter(row.cells, row.cells.end()),
                                 [](const auto& cell) { return !Identity.contains(cell.first); });
    }
    // Comes after the inherited cells, so that the row's own cells replace them.
    for (const auto& cell : json.GetObject()) row.cells[cell.name.GetString()] = &cell.value;
    if (const auto id = row.cells.find("id"); id != row.cells.end() && id->second->IsInt())
        row.id = id->second->GetInt();
    // The last resort after name and key, so that problems can point to the row, for example as
    // "row 3".
    if (row.name.empty()) row.name = fmt::format("row {}", row.id);
    return row;
}

// Adds a row. With "for_each": { "generator": [0, 1] }, adds a row for each value in the list.
void AddRows(SourceTable& table, SourceRow row, Problems& problems) {
    const auto forEach = row.cells.find("for_each");
    if (forEach == row.cells.end()) return table.rows.push_back(std::move(row));
    const rapidjson::Value& json = *forEach->second;
    // A row with an id is refused because its copies would all have that id. The tests depend on
    // their order: MemberBegin may be read only if there is a member. A refused row is not added.
    if (!json.IsObject() || json.MemberCount() != 1 || !json.MemberBegin()->value.IsArray() || row.cells.contains("id"))
        return problems.Add(table.file, row.name, "for_each",
                            "write it as {{ column: [values] }}, in a row without id");
    for (const rapidjson::Value& value : json.MemberBegin()->value.GetArray()) {
        // The copies get consecutive places. With 4 rows so far and { "generator": [0, 1] }, the
        // ids are 4 and 5, with 0 and 1 as the generator. The copies share one name, so Find gives
        // only one of them.
        row.id = int(table.rows.size());
        row.cells[json.MemberBegin()->name.GetString()] = &value;
        table.rows.push_back(row);
    }
}

void ReadRows(SourceTable& table, Problems& problems) {
    // A file with a single object is a table with one row.
    if (table.json.IsObject()) {
        table.rows.push_back(ReadRow(table, table.json, problems));
    } else if (table.json.IsArray()) {
        for (const rapidjson::Value& row : table.json.GetArray()) {
            if (row.IsObject())
                AddRows(table, ReadRow(table, row, problems), problems);
            else
                problems.Add(table.file, fmt::format("row {}", table.rows.size()), "",
                             "write it as {{ column: value, ... }}");
        }
    }
}

// Sorts the rows by id, and reports missing, negative and repeated ids. Does nothing if no row has an id.
void SortById(SourceTable& table, Problems& problems) {
    const auto hasId = [](const SourceRow& row) { return row.cells.contains("id"); };
    if (std::ranges::none_of(table.rows, hasId)) return;
    // Stable, so rows with equal ids keep the order of the file and the later one is reported as
    // the repeated one.
    std::ranges::stable_sort(table.rows, {}, &SourceRow::id);
    // The id after the highest one. Lower free ids are not used, because saves may contain them.
    int nextFree = 0;
    for (const SourceRow& row : table.rows) {
        // The rows are sorted, so the last one with an id has the highest: 1, 2 and 7 give 8. Rows
        // without an id have only their place in `id` and must not count.
        if (hasId(row)) nextFree = row.id + 1;
    }
    std::set<int> taken;
    for (const SourceRow& row : table.rows) {
        // Below, a negative id is caught before it enters `taken`, so it is reported as below 0
        // even if it stands twice.
        if (!hasId(row))
            problems.Add(table.file, row.name, "id", "is missing; the next free one is {}", nextFree);
        else if (row.id < 0 || !taken.insert(row.id).second)
            problems.Add(table.file, row.name, "id", "{} {}; the next free one is {}", row.id,
                         row.id < 0 ? "is below 0" : "stands twice", nextFree);
    }
}

}  // namespace

void SourceTable::CheckIdsAreWithoutGap(Problems& problems) const {
    int nextFree = 0;
    for (const SourceRow& row : rows) {
        // Relies on rows in the order of their ids. With 0, 1 and 3, `nextFree` is 2 when 3 comes,
        // which is a gap. Only the first gap is reported.
        if (row.id > nextFree)
            return problems.Add(file, row.name, "id",
                                "{} leaves a gap, which this table cannot have; the next free one is {}", row.id,
                                nextFree);
        // The maximum keeps the value from falling back at a negative id: -5 leaves it at 0.
        nextFree = std::max(nextFree, row.id + 1);
    }
}

SourceTables::SourceTables(const std::filesystem::path& folder, Problems& problems) {
    for (const std::filesystem::path& path : JsonFilesIn(folder)) {
        SourceTable& table = _tables[path.stem().string()];
        // A file name that is already set shows that another folder had this table. The files come
        // sorted by path, so the first path wins.
        if (!table.file.empty()) {
            problems.Add(table.file, "", "", "two folders have a file of this name; a table has only one");
            continue;
        }
        table.file = path.filename().string();
        // The document must be in its final place before ReadRows takes pointers to its values.
        table.json = ReadSource(path, problems);
        ReadRows(table, problems);
        SortById(table, problems);
    }
}

// Returns null both for an unknown table and for an unknown row. The pointer leads into the table,
// so it must not outlive it.
const SourceRow* SourceTables::Find(const std::string& table, std::string_view name) const {
    const auto found = _tables.find(table);
    if (found == _tables.end()) return nullptr;
    const auto row = std::ranges::find(found->second.rows, name, &SourceRow::name);
    return row == found->second.rows.end() ? nullptr : &*row;
}

// A row without an id answers to its place in the file, because ReadRow uses that as its id.
bool SourceTables::HasId(const std::string& table, int id) const {
    const auto found = _tables.find(table);
    return found != _tables.end() && std::ranges::count(found->second.rows, id, &SourceRow::id) > 0;
}

void SourceTables::CheckColumns(Problems& problems) const {
    for (const auto& [name, table] : _tables) {
        // A table from which no column has been read counts as unknown. It gets one problem
        // instead of one for each cell.
        if (table.readColumns.empty()) {
            problems.Add(table.file, "", "", "there is no such table");
            continue;
        }
        for (const SourceRow& row : table.rows) {
            // Inherited cells are among these, so a wrong column is also reported for the rows
            // that are `like` the faulty one.
            for (const auto& [column, cell] : row.cells) {
                if (!table.readColumns.contains(column) && !OwnColumns.contains(column))
                    problems.Add(table.file, row.name, column, "there is no such column");
            }
        }
    }
}
