/*
 * Describes the tables and their cells as constants without template types, so that other code can
 * fill rows through void pointers. DescribeTable starts with the list of a row type, and
 * DescribeCell goes down through lists and records to the single values. Columns point to the
 * descriptions of their values, and small functions find, resize or complete the data. AllTables
 * gives the descriptions in the order of AllRows.
 */
#include "sim/data/tables/all_tables.h"

#include "engine/record/enumerator_names.h"
#include "sim/data/tables/all_rows.h"
#include "sim/data/tables/configurator.h"

// Keep the functions in this file short: they are compiled once for each row type.

namespace {

// Declared ahead because DescribeCell and CellTypeOf need each other: a list or record points to
// the CellTypeOf of its parts.
template <typename T>
constexpr CellType DescribeCell();

template <typename T>
constexpr CellType CellTypeOf = DescribeCell<T>();

// The member is a template argument, so a plain function pointer is enough for a column. `record`
// must point to exactly a Record.
template <typename Record, auto Member>
void* FindCellOf(void* record) {
    return &(static_cast<Record*>(record)->*Member);
}

template <typename Record, auto Member, FieldMark Mark>
constexpr TableColumn DescribeColumn(Field<Member, Mark> field) {
    using Value = std::remove_reference_t<decltype(std::declval<Record>().*Member)>;
    // Fields with a mark, such as Unsaved ones, give a column without a name, which
    // DescribeColumns drops.
    if constexpr (Mark == FieldMark::None)
        return {field.name, &CellTypeOf<Value>, FindCellOf<Record, Member>};
    else
        return {};
}

template <size_t Most>
struct SavedColumns {
    // Has room for all fields, but only the first `count` columns are valid.
    std::array<TableColumn, Most> columns;
    size_t count = 0;
};

template <typename Record, typename... Fields>
constexpr auto DescribeColumns(const FieldList<Fields...>& fields) {
    SavedColumns<sizeof...(Fields)> saved;
    size_t place = 0;
    // Braces evaluate their elements from left to right, so place++ pairs each field with its own
    // name.
    for (const TableColumn& column : {DescribeColumn<Record>(Fields{fields.names[place++]})...}) {
        if (!column.name.empty()) saved.columns[saved.count++] = column;
    }
    return saved;
}

template <typename Record>
constexpr auto FieldsInTables = FieldsOf<Record>;

// In packed tables, colours and vectors are records, such as {"x": 1, "y": 2, "z": 3}. Other JSON has short forms.
template <>
constexpr auto FieldsInTables<Color> =
    FieldList{Field<&Color::r>{"r"}, Field<&Color::g>{"g"}, Field<&Color::b>{"b"}, Field<&Color::a>{"a"}};
template <>
constexpr auto FieldsInTables<Vector3> =
    FieldList{Field<&Vector3::x>{"x"}, Field<&Vector3::y>{"y"}, Field<&Vector3::z>{"z"}};

template <typename Record>
constexpr auto SavedColumnsOf = DescribeColumns<Record>(FieldsInTables<Record>);

// Whatever is neither an enum nor specialised below counts as a record, so a new simple type needs
// its own specialisation.
template <typename T>
constexpr CellKind KindOfCell = std::is_enum_v<T> ? CellKind::Enum : CellKind::Record;
template <typename T>
constexpr CellKind KindOfCell<std::vector<T>> = CellKind::List;
template <>
constexpr CellKind KindOfCell<bool> = CellKind::Bool;
template <>
constexpr CellKind KindOfCell<int> = CellKind::Int;
template <>
constexpr CellKind KindOfCell<int64_t> = CellKind::Long;
template <>
constexpr CellKind KindOfCell<float> = CellKind::Float;
template <>
constexpr CellKind KindOfCell<Fix> = CellKind::Fix;
template <>
constexpr CellKind KindOfCell<std::string> = CellKind::Text;

template <typename T>
constexpr CellType DescribeCell() {
    CellType type{KindOfCell<T>, &typeid(T), sizeof(T)};
    if constexpr (KindOfCell<T> == CellKind::Enum) {
        static_assert(sizeof(T) == 1 || sizeof(T) == sizeof(int));
        type.enumerators = EnumeratorNames<T>;
    } else if constexpr (KindOfCell<T> == CellKind::List) {
        type.element = &CellTypeOf<typename T::value_type>;
        // Gives the elements as raw bytes: three ints of 4 bytes make a span of 12. The span is
        // invalid once the list is reset.
        type.elements = [](void* list) {
            T& values = *static_cast<T*>(list);
            return std::span(reinterpret_cast<std::byte*>(values.data()), values.size() * sizeof(values[0]));
        };
        // Replaces the whole list by `count` fresh elements, so no old values remain.
        type.reset = [](void* list, size_t count) { T(count).swap(*static_cast<T*>(list)); };
    } else if constexpr (KindOfCell<T> == CellKind::Record) {
        type.columns = {SavedColumnsOf<T>.columns.data(), SavedColumnsOf<T>.count};
        // For derived fields, so it must run after the record's cells are filled. In
        // CommodityConfig, the weights {5, 3, 2} become the sums {5, 8, 10}.
        if constexpr (requires(T & record) { record.OnAfterDeserialize(); })
            type.complete = [](void* record) { static_cast<T*>(record)->OnAfterDeserialize(); };
    }
    return type;
}

template <typename Row>
constexpr TableType DescribeTable() {
    using List = std::vector<Row>;
    // The caller owns the list from `make` and must give it to `destroy`, even after `moveInto`,
    // which takes the rows but doesn't delete the list.
    return {.name = Row::Table,
            .byPosition = RowByPosition<Row>,
            .local = LocalRow<Row>,
            .list = &CellTypeOf<List>,
            .make = []() -> void* { return new List; },
            .destroy = [](void* rows) { delete static_cast<List*>(rows); },
            .moveInto = [](void* rows, Configurator& tables) { tables.Set(std::move(*static_cast<List*>(rows))); }};
}

template <typename... Rows>
constexpr std::array<TableType, sizeof...(Rows)> DescribeTables(RowTypes<Rows...>) {
    return {DescribeTable<Rows>()...};
}

}  // namespace

std::span<const TableType> AllTables() {
    // Static, because the returned span only refers to the array.
    static constexpr auto Tables = DescribeTables(AllRows());
    return Tables;
}

// Parameters isn't among AllRows, so it has the description of a cell but not that of a table.
const CellType& ParametersType() { return CellTypeOf<Parameters>; }
