#pragma once

#include <string>
#include <typeinfo>

// A class's readable name, for logs and errors.
std::string TypeName(const std::type_info& type);
