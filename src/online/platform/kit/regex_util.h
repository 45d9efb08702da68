#pragma once

#include <string>
#include <string_view>

class NetLocalization;

// Checks of what a player types.
namespace RegexUtil {

bool IsPhoneNumber(std::string_view phoneNumber);  // Eleven digits that begin with 1.
bool IsEmail(std::string_view email);              // Its domain has an ending, or is an IPv4 address.
bool IsSixNumber(std::string_view number);

// Only the domain, for the name before it may tell cases apart.
std::string EmailToLowerCase(std::string_view email);

// 6 to 32 characters without a blank, with two kinds of digits, letters and symbols. The accounts have a rule of their
// own.
bool ValidatePassword(const NetLocalization& texts, std::string_view password, std::string& errorMessage);

}  // namespace RegexUtil

namespace EmailUtil {

// The page where the owner of an address reads his mail; a search for its provider where that is not known.
std::string GetEmailMainUrl(std::string_view confirmEmail);

}  // namespace EmailUtil
