#pragma once

#include <optional>
#include <string_view>

#include "engine/time/date_time.h"

// The numbers of Chinese identity cards: 18 characters, or 15 on old cards.
namespace IdCard {

// Describes for the log what is wrong with a number; "" if it is valid.
std::string_view ProblemOf18(std::string_view number);
std::string_view ProblemOf15(std::string_view number);

// Returns midnight on the date of birth in the number. Does not check the other digits.
std::optional<DateTime> BirthOf(std::string_view number);

// False if the text is empty or contains a space or one of the characters A-Z, a-z, 0-9 and _.
bool IsPersonName(std::string_view text);

}  // namespace IdCard
