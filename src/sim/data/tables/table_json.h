#pragma once

#include <string>
#include <string_view>

#include "sim/data/tables/cell.h"

// The JSON of a table: {"content":[{column: value, ...}, ...]}. Unlike in saves, a Fix is a decimal number.

// Ignores unknown columns. Missing columns are zero, false or empty. Throws JsonError.
void ReadTableJson(std::string_view json, Cell rows, std::string_view table);

std::string WriteTableJson(Cell rows);
