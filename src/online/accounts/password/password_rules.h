#pragma once

#include <string>
#include <string_view>

struct AdditionalRules;

namespace Accounts {

class Localization;

// Whether the text has more than 32 UTF-16 units. Registration and sign-in must use the same limit.
bool IsTooLongForAPassword(std::string_view text);

// The text key of the first rule that a new password breaks; empty for a valid one. A password has 8 to 32 characters
// and no white space. It needs a letter and a digit; if `isComplex`, it instead needs letters of both cases, and a
// digit or punctuation.
std::string_view BrokenPasswordRule(std::string_view password, bool isComplex);

// Whether the distribution's rules allow a new password. If not, `errorMessage` says why, in the game's language.
bool ValidatePassword(const Localization& texts, const AdditionalRules& rules, std::string_view userInput,
                      std::string& errorMessage);

}  // namespace Accounts
