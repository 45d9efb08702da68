#pragma once

#include <functional>
#include <string_view>

#include "sim/math/math_util.h"

// Whether the prerequisites are met: ids joined by & and |, or "-1" if there are none.
inline bool MeetsPrerequisites(std::string_view prerequisites, const std::function<bool(int)>& isDone) {
    return prerequisites == "-1" || MathUtil::ParseLogicalExpression(prerequisites, isDone);
}
