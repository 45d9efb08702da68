#pragma once

#include <stdexcept>

#include "packer/source_table.h"
#include "sim/core/resource_pair.h"
#include "sim/data/tables/cell.h"

struct CellError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Reads the cells of one column. A cell may contain the name of a row instead of its id.
class CellReader {
public:
    CellReader(const SourceTables& tables, std::string_view column);

    // Throws CellError if the value does not fit the cell.
    void Read(const rapidjson::Value& json, Cell cell) const;

private:
    int ReadInt(const rapidjson::Value& json) const;
    std::string ReadText(const rapidjson::Value& json) const;
    // Reads amounts such as { "wood": 5 }.
    std::vector<ResourceKeyPair> ReadAmounts(const rapidjson::Value& json) const;
    void ReadList(const rapidjson::Value& json, Cell list) const;
    void ReadRecord(const rapidjson::Value& json, Cell record) const;

    const SourceRow& Target(std::string_view name) const;
    std::string IdsInExpression(std::string_view expression) const;

    const SourceTables& _tables;
    std::string _column;
    std::string _targetTable;  // The table that the column refers to. Empty if there is none.
};
