#include "online/accounts/password_rules.h"

#include "engine/text/regex.h"
#include "online/accounts/account_texts.h"
#include "online/platform/kit/account_rules.h"

bool Accounts::ValidatePassword(const Localization& texts, const AdditionalRules& rules, std::string_view userInput,
                                std::string& errorMessage) {
    constexpr std::string_view SimpleFormat = "^(?=.*[a-zA-Z])(?=.*[0-9])";
    constexpr std::string_view ComplexFormat = R"(^(?=.*[a-z])(?=.*[A-Z])(?=.*[0-9!-/:-@\[\]-`{-~]))";  // No backslash.
    const bool isComplex = rules.UseComplexPasswordCheck;
    const std::string_view wholeRule = isComplex ? "account/password_special_invalid" : "account/password_len_invalid";
    const auto matches = [&](std::string_view pattern) { return Regex(pattern).IsMatch(userInput); };

    std::string_view complaint;
    if (matches(R"(\s)")) complaint = "cloudsave/password_cannot_contain_blank";
    if (!matches("^.{8,32}$")) complaint = matches("^.{32}") ? "cloudsave/pass_long" : wholeRule;
    if (!matches(isComplex ? ComplexFormat : SimpleFormat)) complaint = wholeRule;
    errorMessage = complaint.empty() ? "" : texts.Text(complaint);
    return complaint.empty();
}
