#include "engine/random/seeded_random.h"
#include "sim/map/base_map_generator.h"

namespace {

using MapAlgorithms::NeighborOffsetList4;
using Cells = std::vector<TileIndex>;

// Random numbers from the generator's own seed, so all maps of a generator have the same shape.
SeededRandom ShapeRandom(const MapGeneratorConfig& config) { return SeededRandom(config.seed + 1001); }

Cells Block(TileIndex corner) {
    Cells block;
    ForEachTile(3, [&](TileIndex cell) { block.push_back(corner + cell); });
    return block;
}

// A land without any special shape. Each side of its margin has one place where enemies appear.
class ForestMapGenerator : public BaseMapGenerator {
    using BaseMapGenerator::BaseMapGenerator;

    std::vector<Cells> GenerateEnemyBornIndexList() const override {
        const int margin = _config.extendWidth, total = TotalWidth();
        const int near = margin / 2 - 1, far = total - margin + near;
        const int along = ShapeRandom(_config).Next(margin, total - margin);
        return {Block({near, along}), Block({far, total - along}), Block({along, far}), Block({total - along, near})};
    }
};

class CellSet {
public:
    explicit CellSet(int width) : _contains(width) {}

    // False if the set already has the cell, or if the cell is off the map.
    bool Add(TileIndex cell) {
        if (_contains.Get(cell, true)) return false;
        _contains[cell] = true;
        _cells.push_back(cell);
        return true;
    }
    const Cells& All() const { return _cells; }

private:
    TileMap<uint8_t> _contains;
    Cells _cells;
};

// Two wide roads from corner to corner, and two narrow ones that cross them in the middle.
class BigXMapGenerator : public BaseMapGenerator {
    using BaseMapGenerator::BaseMapGenerator;

    void OnBaseTerrainFinished(TileMap<TileType>& terrain) const override {
        if (_config.BigXWidth <= 0) return;
        const int last = InnerWidth() - 1;
        const auto fill = [&](const Cells& cells, TileType type) {
            for (const TileIndex cell : cells) terrain[cell] = type;
        };
        for (int i = 0; i <= last; ++i) fill({{i, 0}, {i, last}, {0, i}, {last, i}}, _config.outside_obstacle);

        SeededRandom random = ShapeRandom(_config);
        const CellSet roads = Roads(random);
        CellSet walled = roads;
        for (int ring = 0; ring < 2; ++ring) Widen(walled, [] { return true; });
        fill(walled.All(), _config.outside_obstacle);
        fill(roads.All(), _config.base_terrain);
        fill(Lanes(random).All(), _config.base_terrain);
    }

    CellSet Roads(SeededRandom& random) const {
        const int last = InnerWidth() - 1;
        CellSet roads(InnerWidth());
        for (int i = 0; i <= last; ++i) roads.Add({i, i});
        for (int i = 0; i <= last; ++i) roads.Add({i, last - i});
        Widen(roads, [] { return true; });
        for (int round = 1; round < _config.BigXWidth; ++round) Widen(roads, [&] { return random.Next(0, 10) <= 2; });
        ForEachTile(2 * _config.BigXWidth - 1, [&](TileIndex cell) {
            const TileIndex far = {last - cell.x, last - cell.y};
            for (const TileIndex free : {cell, {cell.x, far.y}, far, {far.x, cell.y}}) roads.Add(free);
        });
        return roads;
    }

    CellSet Lanes(SeededRandom& random) const {
        const int width = InnerWidth();
        CellSet lanes(width);
        for (int i = 1; i < width - 1; ++i) lanes.Add({i, width / 2});
        for (int i = 1; i < width - 1; ++i) lanes.Add({width / 2, i});
        Widen(lanes, [&] { return random.Next(0, 10) <= 2; });
        return lanes;
    }

    template <typename IsDrawn>
    static void Widen(CellSet& set, IsDrawn&& isDrawn) {
        for (const TileIndex cell : Cells(set.All())) {
            for (const TileIndex offset : NeighborOffsetList4) {
                if (isDrawn()) set.Add(cell + offset);
            }
        }
    }

    // Enemies gather in the margin, around each corner of the land.
    std::vector<Cells> GenerateEnemyBornIndexList() const override {
        const int near = _config.extendWidth - 1, far = near + InnerWidth() + 1, length = 2 * _config.BigXWidth;
        std::vector<Cells> groups;
        for (const TileIndex corner : {TileIndex{near, near}, {far, near}, {near, far}, {far, far}}) {
            const int right = corner.x == near ? 1 : -1, up = corner.y == near ? 1 : -1;
            Cells& group = groups.emplace_back();
            for (int i = 1; i < length; ++i) group.push_back({corner.x + i * right, corner.y});
            for (int i = 0; i < length; ++i) group.push_back({corner.x, corner.y + i * up});
        }
        return groups;
    }
};

// Two round islands, each with a town, that mirror each other across the middle of the map.
class OneVsOne0MapGenerator : public BaseMapGenerator {
    using BaseMapGenerator::BaseMapGenerator;

    std::vector<TileIndex> GetHeadquarterIndices() const override {
        const int low = (TotalWidth() + 1) / 2 - InnerWidth() / 4 - 1, high = TotalWidth() - 1 - low;
        return {{low, low}, {high, high}};
    }

    // Doubled, because OnBaseTerrainFinished halves the size of the land.
    int GetCenterWidthMult() const override { return 2; }

    void OnBaseTerrainFinished(TileMap<TileType>& terrain) const override {
        HalveInSize(terrain);
        const int radius = InnerWidth() / 4;
        ForEachTile(InnerWidth(), [&](TileIndex cell) {
            const TileIndex offset = cell - TileIndex{radius, radius};
            if (offset.x * offset.x + offset.y * offset.y > radius * radius) terrain[cell] = _config.outside_obstacle;
        });
        // Openings from the island to the margin.
        for (const TileIndex gate : {TileIndex{0, radius - 1}, {radius - 1, 0}}) {
            for (const TileIndex cell : Block(gate)) {
                if (terrain.Contains(cell)) terrain[cell] = _config.base_terrain;
            }
        }
        MirrorFirstQuarter(terrain);
    }

    void OnProductivityMapFinished(TileMap<uint8_t>& productivity) const override {
        HalveInSize(productivity);
        MirrorFirstQuarter(productivity);
    }

    template <typename T>
    static void HalveInSize(TileMap<T>& map) {
        const int last = map.Width() - 1;
        ForEachTile((map.Width() + 1) / 2, [&](TileIndex cell) {
            map[cell] = map[{std::min(2 * cell.x + 1, last), std::min(2 * cell.y + 1, last)}];
        });
    }

    template <typename T>
    static void MirrorFirstQuarter(TileMap<T>& map) {
        const int last = map.Width() - 1;
        ForEachTile(map.Width() / 2, [&](TileIndex cell) { map[{last - cell.x, last - cell.y}] = map[cell]; });
    }

    std::vector<Cells> GenerateEnemyBornIndexList() const override {
        const int margin = _config.extendWidth, half = InnerWidth() / 2, total = TotalWidth();
        const int along = ShapeRandom(_config).Next(margin, margin + half);
        const int near = margin / 2 - 1, far = half + margin + near;
        std::vector<Cells> groups = {Block({near, along}), Block({far, total / 2 - along}), Block({along, far}),
                                     Block({total / 2 - along, near})};
        for (Cells& group : groups) group = GetIndexRounding({total / 4, total / 4}, total / 4, std::move(group));
        for (int i = 0; i < 4; ++i) {
            Cells& mirrored = groups.emplace_back(groups[size_t(i)]);
            for (TileIndex& cell : mirrored) cell = {total - 1 - cell.x, total - 1 - cell.y};
        }
        return groups;
    }

    // Moves a group so that its cell nearest to `center` lies on the circle around `center`.
    static Cells GetIndexRounding(TileIndex center, int radius, Cells group) {
        const auto distance = [&](TileIndex cell) { return Vector2d::Distance(cell, center); };
        const TileIndex nearest = *std::ranges::min_element(group, {}, distance);
        const TileIndex offset = nearest - center;
        const auto onCircle = [&](int part) { return Mathd::CeilToInt(Fix(part * radius) / distance(nearest)); };
        const TileIndex shift = TileIndex{onCircle(offset.x), onCircle(offset.y)} - offset;
        for (TileIndex& cell : group) cell = cell + shift;
        return group;
    }
};

}  // namespace

std::unique_ptr<BaseMapGenerator> MakeMapGenerator(const MapGeneratorConfig& config, const TerrainTable& terrains) {
    switch (config.shape) {
        case MapShape::BigX:
            return std::make_unique<BigXMapGenerator>(config, terrains);
        case MapShape::OneVsOne0:
            return std::make_unique<OneVsOne0MapGenerator>(config, terrains);
        default:
            return std::make_unique<ForestMapGenerator>(config, terrains);
    }
}
