#include "online/platform/kit/regex_util.h"

#include <fmt/format.h>

#include <utility>

#include "engine/text/regex.h"
#include "engine/text/strings.h"
#include "engine/text/unicode.h"
#include "engine/text/uri.h"
#include "online/platform/kit/net_localization.h"

namespace {

constexpr std::string_view WebMailSearchUrl = "https://www.baidu.com";
constexpr std::pair<std::string_view, const char*> WebMailPages[] = {
    {"qq", "https://mail.qq.com"},           {"163", "https://mail.163.com"},
    {"gmail", "https://mail.google.com"},    {"126", "https://mail.126.com"},
    {"sina", "https://mail.sina.com.cn"},    {"sohu", "https://mail.sohu.com"},
    {"hotmail", "https://outlook.live.com"}, {"outlook", "https://outlook.live.com"},
};

}  // namespace

bool RegexUtil::IsPhoneNumber(std::string_view phoneNumber) { return Regex("^1[0-9]{10}$").IsMatch(phoneNumber); }

bool RegexUtil::IsEmail(std::string_view email) {
    return Regex(R"(^[\w.+'-]+@(\[([0-9]{1,3}\.){3}|([\w-]+\.)+)([a-zA-Z]{2,63}|[0-9]{1,3})\]?$)").IsMatch(email);
}

bool RegexUtil::IsSixNumber(std::string_view number) { return Regex("^[0-9]{6}$").IsMatch(number); }

std::string RegexUtil::EmailToLowerCase(std::string_view email) {
    const size_t at = email.rfind('@');
    if (at == email.npos || at == 0) return std::string(email);
    return std::string(email.substr(0, at)).append(Miscs::ToLower(email.substr(at)));
}

bool RegexUtil::ValidatePassword(const NetLocalization& texts, std::string_view password, std::string& errorMessage) {
    const auto refuse = [&](std::string_view key, std::string_view text) {
        errorMessage = texts.GetNetLocalization(key, text);
        return false;
    };
    errorMessage.clear();
    const size_t length = ToUtf16(password).size();
    if (Regex(R"(^\s*$| )").IsMatch(password))
        return refuse("cloudsave/password_cannot_contain_blank", "密码不可包含空格");
    if (length > 32) return refuse("cloudsave/pass_long", "密码长度过长，不能超过32位");
    if (length < 6) return refuse("cloudsave/pass_short", "密码长度过短，至少需要6位");
    if (password.find('\n') != password.npos) return false;
    int kinds = 0;
    for (const char* kind : {"[0-9]", "[A-Za-z]", R"([`~!@#$%^&*()_+=\[{\]};:<>|./?,-])"})
        kinds += Regex(kind).IsMatch(password);
    return kinds >= 2 || refuse("cloudsave/password_content_rule", "密码请包含数字，字母，符号至少2种以上元素");
}

std::string EmailUtil::GetEmailMainUrl(std::string_view confirmEmail) {
    std::string_view domain = confirmEmail.substr(confirmEmail.rfind('@') + 1);
    domain = domain.substr(0, domain.rfind('.'));
    for (const auto& [provider, page] : WebMailPages) {
        if (Miscs::ToLower(domain).find(provider) != std::string::npos) return page;
    }
    return fmt::format("{}/s?wd={}", WebMailSearchUrl, EscapeUriData(domain));
}
