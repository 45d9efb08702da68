#pragma once

#include <string>
#include <string_view>

struct AdditionalRules;

namespace Accounts {

class Localization;

// For a password that is being chosen: 8 to 32 characters without a blank, with a letter and a digit. Under the complex
// check it needs letters of both cases, and a digit or a punctuation mark. The message is that of the last rule broken.
bool ValidatePassword(const Localization& texts, const AdditionalRules& rules, std::string_view userInput,
                      std::string& errorMessage);

}  // namespace Accounts
