#include "engine/text/named_enum.h"

#include <stdexcept>

#include "engine/text/numbers.h"
#include "engine/text/strings.h"

std::vector<EnumDeclaration::Member> EnumDeclaration::Members() const {
    std::vector<Member> all;
    int value = 0;
    for (const std::string_view member : Miscs::Split(members, ',')) {
        const size_t equals = member.find('=');
        if (equals != member.npos && !TypeParse::TryParse(Miscs::Trim(member.substr(equals + 1)), value)) {
            throw std::logic_error("not a decimal number: " + std::string(member));
        }
        const std::string_view name = Miscs::Trim(member.substr(0, equals));
        if (!name.empty()) all.push_back({name, value++});
    }
    return all;
}

std::string EnumDeclaration::NameOf(int value) const {
    for (const Member& member : Members()) {
        if (member.value == value) return std::string(member.name);
    }
    return std::to_string(value);
}

std::optional<int> EnumDeclaration::Parse(std::string_view text, LetterCase letterCase) const {
    if (int number = 0; TypeParse::TryParse(text, number)) return number;
    for (const auto& [name, value] : Members()) {
        if (letterCase == LetterCase::Ignored ? Miscs::EqualsIgnoringCase(name, text) : name == text) return value;
    }
    return std::nullopt;
}
