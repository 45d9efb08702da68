#include "engine/text/named_enum.h"

#include <algorithm>
#include <stdexcept>

#include "engine/text/numbers.h"
#include "engine/text/strings.h"

namespace {

// Reads a declaration member by member, without allocating memory.
class MemberReader {
public:
    explicit MemberReader(std::string_view declaration) : _rest(declaration) {}

    bool Next() {
        const std::string_view text = _rest.substr(0, _rest.find(','));
        _rest.remove_prefix(std::min(_rest.size(), text.size() + 1));
        const size_t equals = text.find('=');
        ++member.value;
        if (equals != text.npos && !TypeParse::TryParse(Miscs::Trim(text.substr(equals + 1)), member.value))
            throw std::logic_error("not a decimal number: " + std::string(text));
        member.name = Miscs::Trim(text.substr(0, equals));
        return !member.name.empty();  // An empty name means the end of the declaration.
    }

    EnumDeclaration::Member member{{}, -1};

private:
    std::string_view _rest;
};

}  // namespace

std::vector<EnumDeclaration::Member> EnumDeclaration::Members() const {
    std::vector<Member> all;
    for (MemberReader reader(members); reader.Next();) all.push_back(reader.member);
    return all;
}

std::string EnumDeclaration::NameOf(int value) const {
    for (MemberReader reader(members); reader.Next();) {
        if (reader.member.value == value) return std::string(reader.member.name);
    }
    return std::to_string(value);
}

std::optional<int> EnumDeclaration::Parse(std::string_view text, LetterCase letterCase) const {
    if (int number = 0; TypeParse::TryParse(text, number)) return number;
    for (MemberReader reader(members); reader.Next();) {
        const auto& [name, value] = reader.member;
        if (letterCase == LetterCase::Ignored ? Miscs::EqualsIgnoringCase(name, text) : name == text) return value;
    }
    return std::nullopt;
}
