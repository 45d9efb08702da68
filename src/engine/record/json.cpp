#include "engine/record/json.h"

#include <fmt/format.h>

#include "engine/base/type_name.h"
#include "engine/text/strings.h"

std::optional<size_t> FindMember(std::span<const std::string_view> names, std::string_view name, size_t expected,
                                 const JsonDialect& dialect) {
    for (size_t tried = 0; tried < names.size(); ++tried, ++expected) {
        if (expected >= names.size()) expected = 0;
        if (names[expected] == name) return expected;
    }
    for (size_t member = 0; dialect.foreign && member < names.size(); ++member) {
        if (Miscs::EqualsIgnoringCase(names[member], name)) return member;
    }
    return std::nullopt;
}

int ReadEnumName(JsonReader& json, const EnumDeclaration& declaration) {
    const std::optional<int> value = declaration.Parse(json.Text(), LetterCase::Ignored);
    if (!value) json.Fail(fmt::format("not a member of {}", declaration.type));
    return *value;
}

void FailJsonKey(const JsonReader& json, std::string_view name, const std::type_info* type) {
    json.Fail(fmt::format("failed to parse json property {}{}", name, type ? " into " + TypeName(*type) : ""));
}
