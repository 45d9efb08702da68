#pragma once

#include <memory>
#include <span>
#include <string_view>

#include "sim/data/tables/cell.h"

class Configurator;

// Describes a table without its row type, for code that handles all tables.
struct TableType {
    std::string_view name;
    bool byPosition;  // The id of each row is its position.
    bool local;       // A separate plain file in the game's data, not a part of Common.json.
    const CellType* list;

    // `make` creates an empty list of rows. `moveInto` moves a filled list into the tables.
    void* (*make)();
    void (*destroy)(void* rows);
    void (*moveInto)(void* rows, Configurator& tables);
};

std::span<const TableType> AllTables();

const CellType& ParametersType();

// The rows of a table while it is being read or packed.
class TableDraft {
public:
    explicit TableDraft(const TableType& type) : _type(type), _rows(type.make(), type.destroy) {}

    Cell Rows() const { return {*_type.list, _rows.get()}; }
    void MoveInto(Configurator& tables) { _type.moveInto(_rows.get(), tables); }

private:
    const TableType& _type;
    std::unique_ptr<void, void (*)(void*)> _rows;
};
