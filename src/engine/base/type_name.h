#pragma once

#include <string>
#include <typeinfo>

// A class's name as its source writes it, for logs and errors.
std::string TypeName(const std::type_info& type);
