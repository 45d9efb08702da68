#include "sim/data/tables/cell.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <string>

const TableColumn* CellType::FindColumn(std::string_view name) const {
    const auto column = std::ranges::find(columns, name, &TableColumn::name);
    return column == columns.end() ? nullptr : &*column;
}

void Cell::Clear() const {
    if (Kind() == CellKind::Text) {
        As<std::string>().clear();
    } else if (Kind() == CellKind::List) {
        Reset(0);
    } else if (Kind() == CellKind::Record) {
        for (const TableColumn& column : _type->columns) (*this)[column].Clear();
    } else {
        std::memset(_value, 0, _type->size);
    }
}

int Cell::Enumerator() const { return _type->size == 1 ? As<uint8_t>() : As<int>(); }

bool Cell::SetEnumerator(int number) const {
    const size_t place = size_t(number) + 1;
    if (place >= _type->enumerators.size() || _type->enumerators[place].empty()) return false;
    if (_type->size == 1)
        As<uint8_t>() = uint8_t(number);
    else
        As<int>() = number;
    return true;
}

bool Cell::SetEnumerator(std::string_view name) const {
    const std::span<const std::string_view> names = _type->enumerators;
    return SetEnumerator(int(std::ranges::find(names, name) - names.begin()) - 1);
}

Cell Cell::operator[](size_t place) const {
    return {*_type->element, &_type->elements(_value)[place * _type->element->size]};
}

std::optional<Cell> Cell::Find(std::string_view column) const {
    const TableColumn* found = _type->FindColumn(column);
    return found ? std::optional((*this)[*found]) : std::nullopt;
}

void Cell::Complete() const {
    if (_type->complete) _type->complete(_value);
}
