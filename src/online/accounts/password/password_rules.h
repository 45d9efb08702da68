#pragma once

#include <string>
#include <string_view>

struct AdditionalRules;

namespace Accounts {

class Localization;

// Whether the text has more than 32 UTF-16 units. Registration and sign-in must use the same limit.
bool IsTooLongForAPassword(std::string_view text);

// Returns the text key of the first broken rule, or an empty text for a valid password.
std::string_view BrokenPasswordRule(std::string_view password, bool isComplex);

// Whether a new password is allowed. If not, `errorMessage` tells the player why.
bool ValidatePassword(const Localization& texts, const AdditionalRules& rules, std::string_view userInput,
                      std::string& errorMessage);

}  // namespace Accounts
