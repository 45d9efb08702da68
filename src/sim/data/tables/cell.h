#pragma once

#include <cstddef>
#include <optional>
#include <span>
#include <string_view>
#include <typeinfo>

// Describes tables at run time, so that reading and writing needs no code for each column.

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

    // For an Enum: element i is the name of the value i - 1, or empty if there is no such value.
    std::span<const std::string_view> enumerators;

    // For a List
    const CellType* element = nullptr;
    std::span<std::byte> (*elements)(void* list) = nullptr;
    void (*reset)(void* list, size_t count) = nullptr;

    // For a Record
    std::span<const TableColumn> columns;
    void (*complete)(void* record) = nullptr;  // Calls OnAfterDeserialize, if the record has it.

    const TableColumn* FindColumn(std::string_view name) const;
};

// A reference to a value in a table: a number, a text, a list or a record.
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

    // Sets the value to zero, false or empty. In a record, clears all columns.
    void Clear() const;

    // For an Enum. SetEnumerator returns false for an unknown number or name.
    int Enumerator() const;
    bool SetEnumerator(int number) const;
    bool SetEnumerator(std::string_view name) const;

    // For a List
    size_t Count() const { return _type->elements(_value).size() / _type->element->size; }
    Cell operator[](size_t place) const;
    void Reset(size_t count) const { _type->reset(_value, count); }  // Makes `count` default elements.

    // For a Record
    Cell operator[](const TableColumn& column) const { return {*column.type, column.find(_value)}; }
    std::optional<Cell> Find(std::string_view column) const;
    void Complete() const;  // Call this when all columns are filled.

private:
    const CellType* _type;
    void* _value;
};
