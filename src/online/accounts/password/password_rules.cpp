#include "online/accounts/password/password_rules.h"

#include "engine/text/regex.h"
#include "engine/text/unicode.h"
#include "online/accounts/session/account_texts.h"
#include "online/platform/kit/config/sign_in_rules.h"

bool Accounts::IsTooLongForAPassword(std::string_view text) { return ToUtf16(text).size() > 32; }

std::string_view Accounts::BrokenPasswordRule(std::string_view password, bool isComplex) {
    constexpr std::string_view SimpleFormat = "^(?=.*[a-zA-Z])(?=.*[0-9])";
    // A backslash does not count as punctuation.
    constexpr std::string_view ComplexFormat = R"(^(?=.*[a-z])(?=.*[A-Z])(?=.*[0-9!-/:-@\[\]-`{-~]))";
    const std::string_view wholeRule = isComplex ? "account/password_special_invalid" : "account/password_len_invalid";
    const auto matches = [&](std::string_view pattern) { return Regex(pattern).IsMatch(password); };

    if (!matches(isComplex ? ComplexFormat : SimpleFormat)) return wholeRule;
    if (IsTooLongForAPassword(password)) return "cloudsave/pass_long";
    if (!matches("^.{8,}$")) return wholeRule;
    return matches(R"(\s)") ? "cloudsave/password_cannot_contain_blank" : "";
}

bool Accounts::ValidatePassword(const Localization& texts, const AdditionalRules& rules, std::string_view userInput,
                                std::string& errorMessage) {
    const std::string_view broken = BrokenPasswordRule(userInput, rules.UseComplexPasswordCheck);
    errorMessage = broken.empty() ? "" : texts.Text(broken);
    return broken.empty();
}
