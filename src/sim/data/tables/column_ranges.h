#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "sim/data/tables/cell.h"

class Configurator;

// The valid range of a column. Configurator::Load refuses tables with other values.

struct ColumnRange {
    double least = 0, most = 0;
    bool orMinusOne = false;  // Whether -1 is valid, too.

    bool Contains(double number) const { return (least <= number && number <= most) || (orMinusOne && number == -1); }
};

// `column` may be a path, such as "layers.noise.octaves". Null if the column has no range, for example a colour.
const ColumnRange* FindColumnRange(std::string_view table, std::string_view column);

struct WrongCell {
    std::string table, row, column, problem;
};

// Adds to `wrong` the numbers that are out of range, and the pairs of lists (PairedLists) that differ in length.
void CheckColumnRanges(std::string_view table, Cell row, std::vector<WrongCell>& wrong);

// Adds to `wrong` the problems that CheckColumnRanges does not look for, such as missing rows.
void CheckColumnRelations(const Configurator& tables, std::vector<WrongCell>& wrong);

// The message has a line for each wrong cell.
struct WrongCellsError : std::runtime_error {
    explicit WrongCellsError(std::vector<WrongCell> wrong);

    std::vector<WrongCell> cells;
};
