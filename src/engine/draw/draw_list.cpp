/*
 * Records draws as items that point into shared arrays by index. Places and column values are
 * copied, but meshes, materials and shader values are kept as pointers and must live as long as
 * the items are used.
 */
#include "engine/draw/draw_list.h"

#include <algorithm>

void DrawList::Draw(const Mesh& mesh, const Material& material, const Matrix4& place, const ShaderValues* values) {
    DrawInstances(mesh, material, {&place, 1}, {}, values);
}

void DrawList::DrawInstances(const Mesh& mesh, const Material& material, std::span<const Matrix4> places,
                             std::initializer_list<Column> columns, const ShaderValues* values) {
    const size_t firstPlace = _places.size();
    _places.insert(_places.end(), places.begin(), places.end());
    Add(mesh, material, values, places.size(), firstPlace, columns);
}

void DrawList::DrawUnplaced(const Mesh& mesh, const Material& material, size_t count,
                            std::initializer_list<Column> columns, const ShaderValues* values) {
    // None in place of an index marks instances without a matrix.
    Add(mesh, material, values, count, None, columns);
}

void DrawList::Add(const Mesh& mesh, const Material& material, const ShaderValues* values, size_t count,
                   size_t firstPlace, std::initializer_list<Column> columns) {
    // The shortest column limits the count: 10 places with a column of 8 values draw 8 instances.
    for (const Column& column : columns) count = std::min(count, column.count);
    if (count == 0 || mesh.Data().indices.empty()) return;
    // Takes the size of _columns before the loop below adds to it, so it is the index of the
    // item's first column.
    _items.push_back({&mesh, &material, values, count, firstPlace, _columns.size(), columns.size()});
    for (const Column& column : columns) {
        _columns.push_back({column.name, _columnData.size(), column.valueBytes});
        _columnData.insert(_columnData.end(), column.data, column.data + count * column.valueBytes);
    }
}

void DrawList::Clear() {
    // The arrays are emptied together, because items hold indices into the others.
    _items.clear();
    _places.clear();
    _columns.clear();
    _columnData.clear();
}
