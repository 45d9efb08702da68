#pragma once

#include <cmath>
#include <vector>

#include "engine/record/json.h"
#include "sim/math/vectord.h"

// A value for each tile of a square map, row by row in one array. Saved as a plain list.
template <typename T>
class TileMap {
public:
    TileMap() = default;
    explicit TileMap(int width, T value = {}) : _width(width), _values(size_t(width) * size_t(width), value) {}

    // Copies a list. Missing values are default values.
    template <typename U>
    TileMap(int width, const std::vector<U>& values) : _width(width), _values(values.begin(), values.end()) {
        _values.resize(size_t(width) * size_t(width));
    }

    int Width() const { return _width; }
    bool Contains(TileIndex tile) const {
        return uint32_t(tile.x) < uint32_t(_width) && uint32_t(tile.y) < uint32_t(_width);
    }

    // The tile must be on the map.
    T& operator[](TileIndex tile) { return _values[size_t(PlaceOf(tile))]; }
    const T& operator[](TileIndex tile) const { return _values[size_t(PlaceOf(tile))]; }

    // Returns `outside` for a tile off the map.
    T Get(TileIndex tile, T outside) const { return Contains(tile) ? (*this)[tile] : outside; }

    // All values, row by row.
    std::vector<T>& Values() { return _values; }
    const std::vector<T>& Values() const { return _values; }
    int PlaceOf(TileIndex tile) const { return tile.x + tile.y * _width; }
    TileIndex TileAt(int place) const { return {place % _width, place / _width}; }

private:
    friend JsonForm<TileMap>;

    int _width = 0;
    std::vector<T> _values;
};

// Calls `visit(tile)` for each tile of a map, row by row.
template <typename Visitor>
void ForEachTile(int width, Visitor&& visit) {
    for (TileIndex tile; tile.y < width; ++tile.y) {
        for (tile.x = 0; tile.x < width; ++tile.x) visit(tile);
    }
}

template <typename T>
struct JsonForm<TileMap<T>> {
    static void Write(JsonWriter& json, const TileMap<T>& map) { WriteValue(json, map._values); }
    static void Read(JsonReader& json, TileMap<T>& map) {
        ReadValue(json, map._values);
        map._width = int(std::lround(std::sqrt(double(map._values.size()))));
        if (size_t(map._width) * size_t(map._width) != map._values.size()) json.Fail("the map is not square");
    }
};
