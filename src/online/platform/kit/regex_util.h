#pragma once

#include <string>
#include <string_view>

class NetLocalization;

namespace RegexUtil {

bool IsPhoneNumber(std::string_view phoneNumber);  // True for eleven digits that begin with 1.
bool IsEmail(std::string_view email);              // The domain must have an ending or be an IPv4 address.
bool IsSixNumber(std::string_view number);

// Changes only the domain, because the name before it may be case-sensitive.
std::string EmailToLowerCase(std::string_view email);

// Accepts 6 to 32 characters without spaces, with at least two of: digits, letters, symbols.
// For the passwords of accounts, use Accounts::ValidatePassword.
bool ValidatePassword(const NetLocalization& texts, std::string_view password, std::string& errorMessage);

}  // namespace RegexUtil

namespace EmailUtil {

// Returns the page of the address's mail provider, or a web search for the provider if it is unknown.
std::string GetEmailMainUrl(std::string_view confirmEmail);

}  // namespace EmailUtil
