#pragma once

#include <string>
#include <string_view>

struct AdditionalRules;

namespace Accounts {

class Localization;

// Whether it has more than 32 UTF-16 units. Choosing a password and signing in must measure alike, or its owner is
// locked out.
bool IsTooLongForAPassword(std::string_view text);

// The key of what is wrong with a password that is being chosen; empty for a good one. It has 8 to 32 characters
// without a blank, with a letter and a digit. Under the complex check it needs letters of both cases, and a digit or a
// punctuation mark.
std::string_view BrokenPasswordRule(std::string_view password, bool isComplex);

// Whether the distribution's rules allow a password that is being chosen. If not, the player is told why, in the game's
// language.
bool ValidatePassword(const Localization& texts, const AdditionalRules& rules, std::string_view userInput,
                      std::string& errorMessage);

}  // namespace Accounts
