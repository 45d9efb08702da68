#pragma once

#include <cstddef>
#include <optional>
#include <span>
#include <string_view>
#include <typeinfo>

// The tables without their C++ types. Reading, writing and packing are written once over these descriptions, which
// all_tables.cpp takes from the rows' RECORDs, instead of being compiled anew for each of some 600 columns.

enum class CellKind { Bool, Int, Long, Float, Fix, Text, Enum, List, Record };

struct CellType;

// A saved field of a record.
struct TableColumn {
    std::string_view name;
    const CellType* type = nullptr;
    void* (*find)(void* record) = nullptr;
};

struct CellType {
    CellKind kind;
    const std::type_info* info;
    size_t size;

    // Enum: the names of the numbers from -1 on; "" for a number without a name.
    std::span<const std::string_view> enumerators;

    // List
    const CellType* element = nullptr;
    std::span<std::byte> (*elements)(void* list) = nullptr;
    void (*reset)(void* list, size_t count) = nullptr;

    // Record
    std::span<const TableColumn> columns;
    void (*complete)(void* record) = nullptr;  // Its OnAfterDeserialize, if it has one.

    const TableColumn* FindColumn(std::string_view name) const;
};

// Refers to a value in a table: a number or a text, a list of cells such as the table itself, or a record of cells such
// as a row.
class Cell {
public:
    Cell(const CellType& type, void* value) : _type(&type), _value(value) {}

    const CellType& Type() const { return *_type; }
    CellKind Kind() const { return _type->kind; }

    template <typename T>
    bool Is() const {
        return *_type->info == typeid(T);
    }
    template <typename T>
    T& As() const {
        return *static_cast<T*>(_value);
    }

    // Zero, false or empty, also in each column of a record.
    void Clear() const;

    // Enum. Setting fails for what is no enumerator.
    int Enumerator() const;
    bool SetEnumerator(int number) const;
    bool SetEnumerator(std::string_view name) const;

    // List
    size_t Count() const { return _type->elements(_value).size() / _type->element->size; }
    Cell operator[](size_t place) const;
    void Reset(size_t count) const { _type->reset(_value, count); }  // So many elements with their type's defaults.

    // Record
    Cell operator[](const TableColumn& column) const { return {*column.type, column.find(_value)}; }
    std::optional<Cell> Find(std::string_view column) const;
    void Complete() const;  // Once its columns are filled.

private:
    const CellType* _type;
    void* _value;
};
