#pragma once

#include <optional>
#include <string_view>

#include "engine/time/date_time.h"

// The numbers of Chinese identity cards, of 18 characters or, on old ones, of 15. Game and server check them alike.
namespace IdCard {

// What is wrong with it, for the log; empty when it can be one.
std::string_view ProblemOf18(std::string_view number);
std::string_view ProblemOf15(std::string_view number);

// The midnight at which the day in the number begins. The rest of it is not looked at.
std::optional<DateTime> BirthOf(std::string_view number);

// Names have no blanks, and nothing of "A-Za-z_0-9".
bool IsPersonName(std::string_view text);

}  // namespace IdCard
