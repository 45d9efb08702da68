#pragma once

#include <string_view>
#include <tuple>

// RECORD(Type, fields...) as the last line of a class describes its fields once: for JSON, table rows, template
// fields and tests. A field is a member's name, or Unsaved(member), or ByReference(member): saved with the concrete
// class that its pointer leads to.
//
//     struct Wall {
//         int height = 1;
//         bool selected = false;
//         RECORD(Wall, height, Unsaved(selected))
//     };
//
// RECORD_OF_BASE(Type, Base, fields...) adds to the fields of a base class, which come first.

enum class FieldMark { None, Unsaved, ByReference };

// One described member: its name and, by type, where it lies.
template <auto Member, FieldMark FieldsMark = FieldMark::None>
struct Field {
    std::string_view name;

    static constexpr FieldMark Mark = FieldsMark;
    template <typename T>
    static constexpr auto& Of(T& record) { return record.*Member; }
};

template <typename T>
concept Recorded = requires { T::Fields(); };

// Calls `visit(field)` for each field in the order of declaration.
template <Recorded T, typename Visitor>
constexpr void ForEachField(Visitor&& visit) {
    std::apply([&](auto... field) { (visit(field), ...); }, T::Fields());
}

// clang-format off: it does not know these macros.
// The preprocessor's part: RECORD_EACH applies RECORD_FIELD to up to 250 fields.
#define RECORD(Type, ...)                                                       \
    RECORD_SELF(Type)                                                           \
    static constexpr auto Fields() {                                            \
        return std::tuple{__VA_OPT__(RECORD_REPEAT(RECORD_EACH(__VA_ARGS__)))}; \
    }
#define RECORD_OF_BASE(Type, Base, ...)                                                                         \
    RECORD_SELF(Type)                                                                                           \
    static constexpr auto Fields() {                                                                            \
        return std::tuple_cat(Base::Fields(), std::tuple{__VA_OPT__(RECORD_REPEAT(RECORD_EACH(__VA_ARGS__)))}); \
    }
#define RECORD_SELF(Type) \
    using Self = Type;    \
    static constexpr std::string_view RecordName() { return #Type; }

#define RECORD_EACH(field, ...) RECORD_FIELD(field) __VA_OPT__(, RECORD_AGAIN RECORD_PARENTHESES (__VA_ARGS__))
#define RECORD_AGAIN() RECORD_EACH
#define RECORD_PARENTHESES ()
#define RECORD_REPEAT(...) RECORD_REPEAT3(RECORD_REPEAT3(RECORD_REPEAT3(RECORD_REPEAT3(__VA_ARGS__))))
#define RECORD_REPEAT3(...) RECORD_REPEAT2(RECORD_REPEAT2(RECORD_REPEAT2(RECORD_REPEAT2(__VA_ARGS__))))
#define RECORD_REPEAT2(...) RECORD_REPEAT1(RECORD_REPEAT1(RECORD_REPEAT1(RECORD_REPEAT1(__VA_ARGS__))))
#define RECORD_REPEAT1(...) RECORD_REPEAT0(RECORD_REPEAT0(RECORD_REPEAT0(RECORD_REPEAT0(__VA_ARGS__))))
#define RECORD_REPEAT0(...) __VA_ARGS__

// A marked field, such as Unsaved(name), is told from a plain name by what RECORD_PROBE_... makes of it.
#define RECORD_FIELD(field) RECORD_CHOOSE(RECORD_PROBE_##field, RECORD_PLAIN, ~)(field)
#define RECORD_CHOOSE(...) RECORD_THIRD_OR_SECOND(__VA_ARGS__)
#define RECORD_THIRD_OR_SECOND(ignored, chosen, ...) chosen
#define RECORD_PROBE_Unsaved(member) ~, RECORD_MARKED
#define RECORD_PROBE_ByReference(member) ~, RECORD_MARKED
#define RECORD_PLAIN(member) Field<&Self::member>{#member}
#define RECORD_MARKED(marked) RECORD_MARKED_##marked
#define RECORD_MARKED_Unsaved(member) Field<&Self::member, FieldMark::Unsaved>{#member}
#define RECORD_MARKED_ByReference(member) Field<&Self::member, FieldMark::ByReference>{#member}
