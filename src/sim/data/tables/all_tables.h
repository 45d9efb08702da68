#pragma once

#include <memory>
#include <span>
#include <string_view>

#include "sim/data/tables/cell.h"

class Configurator;

// A table of the game, for code that treats all tables alike.
struct TableType {
    std::string_view name;
    bool byPosition;  // Each row's id is its place.
    bool local;       // A plain file of its own among the game's data, not a unit of Common.json.
    const CellType* list;

    // A list without rows, and the way of a filled one into the tables.
    void* (*make)();
    void (*destroy)(void* rows);
    void (*moveInto)(void* rows, Configurator& tables);
};

// One for each of AllRows.
std::span<const TableType> AllTables();

// The record `Parameters`.
const CellType& ParametersType();

// The rows of a table while they are read or packed.
class TableDraft {
public:
    explicit TableDraft(const TableType& type) : _type(type), _rows(type.make(), type.destroy) {}

    Cell Rows() const { return {*_type.list, _rows.get()}; }
    void MoveInto(Configurator& tables) { _type.moveInto(_rows.get(), tables); }

private:
    const TableType& _type;
    std::unique_ptr<void, void (*)(void*)> _rows;
};
