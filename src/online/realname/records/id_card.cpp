/*
 * Checks identity card numbers by their form, province code, date of birth and, for 18 characters,
 * check digit. ProblemOf18 and ProblemOf15 return the first failure they meet. Both get the date
 * from BirthOf, which tells the two formats apart by length alone.
 */
#include "online/realname/records/id_card.h"

#include <algorithm>
#include <cctype>
#include <iterator>
#include <string>

namespace {

// The "x" between the codes stops a search from matching across two neighbours: in "1122" it would
// find "12".
constexpr std::string_view CardProvinces =
    "11x22x35x44x53x12x23x36x45x54x13x31x37x46x61x14x32x41x50x62x15x33x42x51x63x21x34x43x52x64x65x71x81x82x91";

bool AreCardDigits(std::string_view text) {
    return std::ranges::all_of(text, [](char each) { return each >= '0' && each <= '9'; });
}

// Calculates the check digit of GB 11643 from the first 17 digits.
char CheckCharacter(std::string_view digits) {
    constexpr int Weights[] = {7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2};
    int sum = 0;
    for (size_t place = 0; place < std::size(Weights); ++place) sum += Weights[place] * (digits[place] - '0');
    // A sum of 167 leaves the remainder 2 and gives 'X'.
    return "10X98765432"[sum % 11];
}

}  // namespace

std::string_view IdCard::ProblemOf18(std::string_view number) {
    // For a short number `last` is empty, so endsWell is false and digits[0] is not read.
    const std::string_view digits = number.substr(0, 17), last = number.substr(digits.size());
    const bool endsWell = last == "x" || last == "X" || (last.size() == 1 && AreCardDigits(last));
    if (!endsWell || !AreCardDigits(digits) || digits[0] == '0') return "不足17位或者含有非数字符号";
    if (CardProvinces.find(number.substr(0, 2)) == CardProvinces.npos) return "省份代码校验失败";
    if (!BirthOf(number)) return "出生日期格式错误";
    if (std::toupper(last[0]) != CheckCharacter(digits)) return "校验码校验错误";
    return "";
}

std::string_view IdCard::ProblemOf15(std::string_view number) {
    if (number.size() != 15 || !AreCardDigits(number) || number[0] == '0') return "非全数字或者位数不足";
    if (CardProvinces.find(number.substr(0, 2)) == CardProvinces.npos) return "省份代码校验失败";
    if (!BirthOf(number)) return "出生日期格式错误";
    return "";
}

std::optional<DateTime> IdCard::BirthOf(std::string_view number) {
    std::string date;  // As YYYYMMDD.
    if (number.size() == 18) date = number.substr(6, 8);
    // Old numbers have a two-digit year: "050607" becomes 20050607 and "491231" becomes 19491231.
    if (number.size() == 15) date = (number[6] < '3' ? "20" : "19") + std::string(number.substr(6, 6));
    if (date.empty()) return std::nullopt;
    // The rear hyphen goes in first, so that position 4 is still right for the other one.
    const auto midnight = DateTimeOffset::Parse(date.insert(6, "-").insert(4, "-"));
    return midnight ? std::optional(midnight->Local()) : std::nullopt;
}

bool IdCard::IsPersonName(std::string_view text) {
    return !text.empty() && std::ranges::none_of(text, [](unsigned char character) {
        // Bytes from 128 up pass, so Chinese names in UTF-8 are accepted.
        return character < 128 && (std::isalnum(character) || character == '_' || character == ' ');
    });
}
