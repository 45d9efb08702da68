#pragma once

#include <array>
#include <string_view>

// RECORD(Type, fields...) lists the fields of a class, for JSON, templates and other uses:
//
//     struct Wall {
//         int height = 1;
//         bool selected = false;
//         RECORD(Wall, height, Unsaved(selected))
//     };
//
// Saves, databases and messages contain the fields' names. If you rename a field, keep its old name there with Named.
//
// A field can be marked:
//
//     Unsaved(member)         is left out of JSON and templates
//     ByReference(member)     saves the concrete class of the object behind a pointer
//     Named(member, "key")    sets the exact name in JSON
//     NotNull(member)         rejects null in JSON dialects with `refusesNull`
//     NotNull(member, "key")  is like NotNull, and also sets the name in JSON
//     Required(member)        is like NotNull, and also rejects a missing member
//
// RECORD_OF_BASE(Type, Base, fields...) puts the fields of a base class first.

enum class FieldMark { None, Unsaved, ByReference, Named, NotNull, Required };

template <auto Member, FieldMark FieldsMark = FieldMark::None>
struct Field {
    std::string_view name;

    static constexpr FieldMark Mark = FieldsMark;
    template <typename T>
    static constexpr auto& Of(T& record) {
        return record.*Member;
    }
};

// The fields of a record. Not a std::tuple, which takes longer to compile.
template <typename... FieldTypes>
struct FieldList {
    std::array<std::string_view, sizeof...(FieldTypes)> names;

    constexpr explicit FieldList(FieldTypes... fields) : names{fields.name...} {}

    template <typename Visitor>
    constexpr void ForEach(Visitor&& visit) const {
        [[maybe_unused]] size_t index = 0;
        (visit(FieldTypes{names[index++]}), ...);
    }
};

template <typename T>
concept Recorded = requires {
    T::Fields();
};

template <Recorded T>
inline constexpr auto FieldsOf = T::Fields();

// Calls `visit(field)` for each field in the order of the RECORD.
template <Recorded T, typename Visitor>
constexpr void ForEachField(Visitor&& visit) {
    FieldsOf<T>.ForEach(visit);
}

template <typename... First, typename... Second>
constexpr auto operator+(const FieldList<First...>& first, const FieldList<Second...>& second) {
    size_t a = 0, b = 0;
    return FieldList<First..., Second...>{First{first.names[a++]}..., Second{second.names[b++]}...};
}

// clang-format off: it does not know these macros.
// RECORD_EACH applies RECORD_FIELD to up to 342 fields.
#define RECORD(Type, ...) \
    RECORD_SELF(Type)     \
    static constexpr auto Fields() { return FieldList{__VA_OPT__(RECORD_REPEAT(RECORD_EACH(__VA_ARGS__)))}; }
#define RECORD_OF_BASE(Type, Base, ...)                                                         \
    RECORD_SELF(Type)                                                                           \
    static constexpr auto Fields() {                                                            \
        return Base::Fields() + FieldList{__VA_OPT__(RECORD_REPEAT(RECORD_EACH(__VA_ARGS__)))}; \
    }
#define RECORD_SELF(Type) \
    using Self = Type;    \
    static constexpr std::string_view RecordName() { return #Type; }

#define RECORD_EACH(field, ...) RECORD_FIELD(field) __VA_OPT__(, RECORD_AGAIN RECORD_PARENTHESES(__VA_ARGS__))
#define RECORD_AGAIN() RECORD_EACH
#define RECORD_PARENTHESES ()
#define RECORD_REPEAT(...) RECORD_REPEAT3(RECORD_REPEAT3(RECORD_REPEAT3(RECORD_REPEAT3(__VA_ARGS__))))
#define RECORD_REPEAT3(...) RECORD_REPEAT2(RECORD_REPEAT2(RECORD_REPEAT2(RECORD_REPEAT2(__VA_ARGS__))))
#define RECORD_REPEAT2(...) RECORD_REPEAT1(RECORD_REPEAT1(RECORD_REPEAT1(RECORD_REPEAT1(__VA_ARGS__))))
#define RECORD_REPEAT1(...) RECORD_REPEAT0(RECORD_REPEAT0(RECORD_REPEAT0(RECORD_REPEAT0(__VA_ARGS__))))
#define RECORD_REPEAT0(...) __VA_ARGS__

// RECORD_PROBE_... tells a marked field, such as Unsaved(name), from a plain name.
#define RECORD_FIELD(field) RECORD_CHOOSE(RECORD_PROBE_##field, RECORD_PLAIN, ~)(field)
#define RECORD_CHOOSE(...) RECORD_THIRD_OR_SECOND(__VA_ARGS__)
#define RECORD_THIRD_OR_SECOND(ignored, chosen, ...) chosen
#define RECORD_PROBE_Unsaved(member) ~, RECORD_MARKED
#define RECORD_PROBE_ByReference(member) ~, RECORD_MARKED
#define RECORD_PROBE_Named(...) ~, RECORD_MARKED
#define RECORD_PROBE_NotNull(...) ~, RECORD_MARKED
#define RECORD_PROBE_Required(member) ~, RECORD_MARKED
#define RECORD_PLAIN(member) \
    Field<&Self::member> { #member }
#define RECORD_MARKED(marked) RECORD_MARKED_##marked
#define RECORD_MARKED_Unsaved(member) \
    Field<&Self::member, FieldMark::Unsaved> { #member }
#define RECORD_MARKED_ByReference(member) \
    Field<&Self::member, FieldMark::ByReference> { #member }
#define RECORD_MARKED_Named(member, key) \
    Field<&Self::member, FieldMark::Named> { key }
#define RECORD_MARKED_NotNull(member, ...) \
    Field<&Self::member, FieldMark::NotNull> { RECORD_FIRST(__VA_OPT__(__VA_ARGS__, ) #member, ~) }
#define RECORD_MARKED_Required(member) \
    Field<&Self::member, FieldMark::Required> { #member }
#define RECORD_FIRST(first, ...) first
