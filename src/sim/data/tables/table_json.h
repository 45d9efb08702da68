#pragma once

#include <string>
#include <string_view>

#include "sim/data/tables/cell.h"

// The text of a table, as a content server delivers it: {"content":[{column: value, ...}, ...]}. Unlike in a save, a
// Fix is a decimal number here, of which four decimals count.

// Unknown columns are skipped, and missing ones are zero, false or empty. Throws JsonError, which names `table`.
void ReadTableJson(std::string_view json, Cell rows, std::string_view table);

std::string WriteTableJson(Cell rows);
