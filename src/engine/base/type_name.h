#pragma once

#include <string>
#include <typeinfo>

// A class's full name in readable form, such as "PaymentService::Order".
std::string TypeName(const std::type_info& type);
