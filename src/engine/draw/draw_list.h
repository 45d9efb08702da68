#pragma once

#include <cstddef>
#include <initializer_list>
#include <ranges>
#include <span>
#include <vector>

#include "engine/draw/material.h"
#include "engine/draw/mesh.h"

// A shader input with one value for each instance.
// The values are 32-bit integers if the shader declares the input as `int`, and otherwise floats or vectors.
struct Column {
    template <std::ranges::contiguous_range Values>
    Column(ValueName valueName, const Values& values)
        : name(valueName),
          data(reinterpret_cast<const std::byte*>(std::ranges::data(values))),
          valueBytes(sizeof(std::ranges::range_value_t<Values>)),
          count(std::ranges::size(values)) {
        static_assert(sizeof(std::ranges::range_value_t<Values>) % 4 == 0);
    }

    ValueName name;
    const std::byte* data;
    size_t valueBytes;
    size_t count;
};

// Meshes to draw. Each mesh, its material and its `values` must live until the list is drawn.
class DrawList {
public:
    // For this draw, `values` override the material's own values.
    void Draw(const Mesh& mesh, const Material& material, const Matrix4& place, const ShaderValues* values = nullptr);

    // Draws a mesh at many places. If a column is shorter than `places`, the last places are left out.
    void DrawInstances(const Mesh& mesh, const Material& material, std::span<const Matrix4> places,
                       std::initializer_list<Column> columns = {}, const ShaderValues* values = nullptr);

    // Draws `count` instances that are never culled. The shader decides on their places.
    void DrawUnplaced(const Mesh& mesh, const Material& material, size_t count,
                      std::initializer_list<Column> columns = {}, const ShaderValues* values = nullptr);

    void Clear();
    bool IsEmpty() const { return _items.empty(); }

private:
    friend class BatchList;

    struct Item {
        const Mesh* mesh;
        const Material* material;
        const ShaderValues* values;
        size_t count;
        size_t firstPlace;  // An index in _places, or None for DrawUnplaced.
        size_t firstColumn, columnCount;
    };
    struct CopiedColumn {
        ValueName name;
        size_t data;  // The index of its first byte in _columnData.
        size_t valueBytes;
    };
    static constexpr size_t None = size_t(-1);

    void Add(const Mesh& mesh, const Material& material, const ShaderValues* values, size_t count, size_t firstPlace,
             std::initializer_list<Column> columns);

    std::vector<Item> _items;
    std::vector<Matrix4> _places;
    std::vector<CopiedColumn> _columns;
    std::vector<std::byte> _columnData;
};
