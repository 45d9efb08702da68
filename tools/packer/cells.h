#pragma once

#include <concepts>
#include <stdexcept>
#include <type_traits>

#include "engine/record/math_json.h"
#include "packer/enum_names.h"
#include "packer/source_table.h"
#include "sim/core/resource_pair.h"

struct CellError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Reads the cells of one column. People write names where the game has numbers: of enumerators, and of other rows.
// Throws CellError, which says what the cell should be.
class CellReader {
public:
    CellReader(const SourceTables& tables, std::string_view column);

    void Read(const rapidjson::Value& json, int& cell) const;
    void Read(const rapidjson::Value& json, Fix& cell) const;
    void Read(const rapidjson::Value& json, std::string& cell) const;
    void Read(const rapidjson::Value& json, std::vector<ResourceKeyPair>& cell) const;  // { "wood": 5 }

    template <typename T>
    requires std::is_enum_v<T>
    void Read(const rapidjson::Value& json, T& cell) const {
        const std::optional<T> value = EnumByName<T>(json.IsString() ? json.GetString() : "?");
        if (!value) throw CellError(fmt::format("no such kind: {}", ToText(json)));
        cell = *value;
    }

    template <typename T>
    void Read(const rapidjson::Value& json, std::vector<T>& cell) const {
        Expect(json.IsArray(), "a list", json);
        cell.clear();
        for (const rapidjson::Value& element : json.GetArray()) Read(element, cell.emplace_back());
    }

    // Everything else is written as the game writes it, too.
    template <typename T>
    void Read(const rapidjson::Value& json, T& cell) const {
        const std::string text = ToText(json);
        try {
            ReadJson(text, cell, text);
        } catch (const JsonError& error) {
            throw CellError(error.what());
        }
    }

    template <Recorded T>
    void Read(const rapidjson::Value& json, T& record) const {
        Expect(json.IsObject(), "{ ... }", json);
        ForEachField<T>([&](auto field) {
            const auto member = json.FindMember(std::string(field.name).c_str());
            if (member != json.MemberEnd()) Read(member->value, field.Of(record));
        });
    }

private:
    static void Expect(bool fits, const char* expected, const rapidjson::Value& json);
    const SourceRow& Target(std::string_view name) const;
    std::string IdsInExpression(std::string_view expression) const;

    const SourceTables& _tables;
    std::string _column;
    std::string _targetTable;  // Whose rows the column names, if any.
};

// A column of the row type that lies behind `row`.
struct RowColumn {
    std::string_view name;
    void (*read)(const CellReader& reader, const rapidjson::Value& json, void* row);
};

template <typename Row, typename Field>
void ReadColumn(const CellReader& reader, const rapidjson::Value& json, void* row) {
    reader.Read(json, Field::Of(*static_cast<Row*>(row)));
}

// The columns that people write.
template <typename Row>
std::vector<RowColumn> ColumnsOf() {
    std::vector<RowColumn> columns;
    ForEachField<Row>([&](auto field) {
        if constexpr (field.Mark == FieldMark::None) columns.push_back({field.name, ReadColumn<Row, decltype(field)>});
    });
    return columns;
}
