#pragma once

#include <string>
#include <string_view>

struct AdditionalRules;

namespace Accounts {

class Localization;

// More than 32 UTF-16 units. Choosing a password and signing in must measure alike, or its owner is locked out.
bool IsTooLongForAPassword(std::string_view text);

// For a password that is being chosen: 8 to 32 characters without a blank, with a letter and a digit. Under the complex
// check it needs letters of both cases, and a digit or a punctuation mark. The key of the complaint; empty without one.
std::string_view BrokenPasswordRule(std::string_view password, bool isComplex);

// The same by the distribution's rules, with the complaint in the player's language.
bool ValidatePassword(const Localization& texts, const AdditionalRules& rules, std::string_view userInput,
                      std::string& errorMessage);

}  // namespace Accounts
