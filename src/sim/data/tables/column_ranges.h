#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "sim/data/tables/cell.h"

class Configurator;

// What the numbers of the tables may be. Outside of that a match would crash, stall or make no sense, so the rules need
// not ask again. Configurator::Load refuses such tables, whether the packer wrote them or a server.

struct ColumnRange {
    double least = 0, most = 0;
    bool orMinusOne = false;  // Which stands for "not set".

    bool Contains(double number) const { return (least <= number && number <= most) || (orMinusOne && number == -1); }
};

// What a column's number may be, or each in its list. What lies in a record is named by its path, as
// "layers.noise.octaves". Null for ids and colours.
const ColumnRange* FindColumnRange(std::string_view table, std::string_view column);

struct WrongCell {
    std::string table, row, column, problem;
};

// Adds the numbers that are out of their range, and the lists that are read side by side and differ in length.
void CheckColumnRanges(std::string_view table, Cell row, std::vector<WrongCell>& wrong);

// Adds the cells that are sound by themselves and do not go together.
void CheckColumnRelations(const Configurator& tables, std::vector<WrongCell>& wrong);

// Tells of cells that are wrong. Its text names them all, a line each.
struct WrongCellsError : std::runtime_error {
    explicit WrongCellsError(std::vector<WrongCell> wrong);

    std::vector<WrongCell> cells;
};
