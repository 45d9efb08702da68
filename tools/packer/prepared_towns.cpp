/*
 * Builds a saved state from each town recipe. A recipe is read from JSON, then a Town generates
 * land, cuts the map out of it, paints the land patches over it, and looks up buildings, research,
 * soldiers and stock in the tables. A TownPlan translates the letters of the drawing into map
 * tiles, with the hall as the fixed point between both. Entries that cannot be resolved are
 * reported and left out, while the rest of the town is still built. The land must be cut out
 * before it is painted, and the map is handed over last.
 */
#include "packer/prepared_towns.h"

#include <array>
#include <set>

#include "engine/files/files.h"
#include "engine/record/json.h"
#include "packer/source_file.h"
#include "sim/core/predefined_save.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/data/rows/unit_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/map/new_map.h"

namespace {

using Tile = std::array<int, 2>;  // [x, y]
using Area = std::array<int, 4>;  // [x, y, width, height], from its lower left tile.

struct LandPatch {
    // May be left out if the plan marks the land: an area of 0 x 0 has no tiles. Its left edge is
    // also where the productivity values begin.
    Area at = {};
    std::vector<Area> also;         // More areas with the same land.
    bool round = false;             // Fills only the ellipse inside each area.
    std::string sign;               // The letter for this land in the plan.
    std::string tile;               // A terrain. If empty, the terrain stays.
    std::vector<int> productivity;  // The columns of tiles take these values in turn. If empty, the productivity stays.
    RECORD(LandPatch, at, also, round, sign, tile, productivity)
};

struct StandingBuildings {
    std::string key;
    // The middle tiles of the buildings, stored as they are. In the plan, a building is drawn with
    // all its tiles instead.
    std::vector<Tile> at;
    std::string sign;  // The letter for these buildings in the plan.
    bool ruined = false;
    RECORD(StandingBuildings, key, at, sign, ruined)
};

struct TrainedUnit {
    std::string key;  // The key of a soldier group or of a tower.
    int upgrades = 0;
    RECORD(TrainedUnit, key, upgrades)
};

struct TownRecipe {
    // The map is a square of `width` tiles, cut out of the land that `generator` makes from `seed`.
    int generator = 0, seed = 1, width = 160;
    std::vector<LandPatch> land;  // Applied in this order.
    std::vector<Area> open;       // Areas without fog.

    // The middle tile of the hall, counted on the map that is cut out.
    Tile hall = {80, 80};
    int hallLevel = 0;  // The number of upgrades.
    bool hallInRuins = false;
    std::vector<StandingBuildings> buildings;
    std::vector<std::string> plan;  // The town as a drawing, far side first; see TownPlan.

    std::vector<std::string> research;
    std::vector<TrainedUnit> groups, towers;
    std::vector<ResourceKeyPair> stock, production;  // `production` is added to the stock each day.
    int time = 0;                                    // How long the match has run, in seconds.

    RECORD(TownRecipe, generator, seed, width, land, open, hall, hallLevel, hallInRuins, buildings, plan, research,
           groups, towers, stock, production, time)
};

// A drawing of the town with a letter for each tile. H is the hall. Dots and blanks mean nothing.
class TownPlan {
public:
    // While `_origin` still has its initial value, TilesOf counts from the drawing's own lower
    // left. The first H found is the hall's lower left tile, so the difference is where the
    // drawing starts on the map. With the hall's corner at (79, 79) and its first H in column 5 of
    // row 3, counted from 0, the origin is (74, 76).
    TownPlan(const std::vector<std::string>& rows, TileIndex hallCorner) : _rows(rows) {
        const std::vector<TileIndex> hall = TilesOf("H");
        if (!hall.empty()) _origin = hallCorner - hall.front();
    }

    bool HasHall() const { return !TilesOf("H").empty(); }

    // Returns the tiles with this letter, row by row from the bottom.
    std::vector<TileIndex> TilesOf(std::string_view sign) const {
        std::vector<TileIndex> tiles;
        for (int y = 0; y < int(_rows.size()); ++y) {
            // The last row of the drawing is the nearest one, so y = 0 reads the last string.
            const std::string& row = _rows[_rows.size() - 1 - size_t(y)];
            for (int x = 0; x < int(row.size()); ++x) {
                // A sign matches only if it is exactly one character long.
                if (sign == std::string_view(&row[size_t(x)], 1)) tiles.push_back(_origin + TileIndex{x, y});
            }
        }
        return tiles;
    }

    // Divides the tiles with this letter into squares, and returns the lower left tile of each.
    // Returns nothing if the tiles do not make up whole squares.
    std::vector<TileIndex> SquaresOf(std::string_view sign, int width) const {
        std::vector<TileIndex> left = TilesOf(sign), corners;
        while (!left.empty()) {
            // The tiles are sorted by row and then by column, so the first one left must be the
            // lower left of a square. With a width of 2, a block of 4 x 2 letters gives corners at
            // columns 0 and 2. An L of three letters takes 3 tiles instead of 4, and nothing is
            // returned.
            const TileIndex corner = corners.emplace_back(left.front());
            const size_t taken = std::erase_if(left, [&](TileIndex tile) {
                return tile.x >= corner.x && tile.y >= corner.y && tile.x < corner.x + width &&
                       tile.y < corner.y + width;
            });
            if (taken != size_t(width * width)) return {};
        }
        return corners;
    }

    std::set<std::string> Signs() const {
        std::set<std::string> signs;
        for (const std::string& row : _rows) {
            for (const char letter : row) signs.insert(std::string(1, letter));
        }
        for (const char* silent : {".", " ", "H"}) signs.erase(silent);
        return signs;
    }

private:
    // Refers to the recipe's plan, so the recipe must outlive this object.
    const std::vector<std::string>& _rows;
    TileIndex _origin;
};

class Town {
public:
    // The plan needs the hall's lower left tile, but the recipe names its middle tile. Entry 0 of
    // the building table is the hall before any upgrade, and gives the width for this.
    Town(std::string file, const TownRecipe& recipe, const Configurator& tables, Problems& problems)
        : _file(std::move(file)),
          _recipe(recipe),
          _tables(tables),
          _problems(problems),
          _plan(recipe.plan, CornerOf({recipe.hall[0], recipe.hall[1]}, tables.Get<BuildingConfig>().At(0)->width)) {}

    // May be called only once, because it moves `_map` into the result. The steps after that move
    // read the recipe, the plan and the tables, but not `_map`.
    ManuallySaveData Build() {
        CheckPlan();
        CutOutLand();
        for (const LandPatch& patch : _recipe.land) Paint(patch);
        return {.MapPredefineData = std::move(_map),
                .MapUnlockPredefineData = OpenTiles(),
                .BuildingPredefineData = Buildings(),
                .LabPredefineData = Research(),
                .SoldierPredefineData = Army(),
                .TimerPredefineData = TimerPredefine{.Ticks = _recipe.time, .RealTicks = float(_recipe.time)},
                .ResourcePredefineData = Stock()};
    }

private:
    // Convert between the lower left tile of a building and its middle tile, which the game stores.
    static TileIndex CornerOf(TileIndex building, int width) {
        // Widths of 3 and 4 both shift by 1, so a building of width 4 with its corner at 79 has
        // its middle at 80. With widths 1 and 2, the corner is the middle.
        return building - TileIndex{(width - 1) / 2, (width - 1) / 2};
    }
    static TileIndex MiddleOf(TileIndex corner, int width) {
        return corner + TileIndex{(width - 1) / 2, (width - 1) / 2};
    }

    void CheckPlan() {
        if (!_recipe.plan.empty() && !_plan.HasHall()) _problems.Add(_file, "", "plan", "it has no hall, H");
        // Takes away each sign that some land or building uses. What remains is a letter without a
        // meaning, often a typing mistake.
        std::set<std::string> signs = _plan.Signs();
        for (const LandPatch& patch : _recipe.land) signs.erase(patch.sign);
        for (const StandingBuildings& kind : _recipe.buildings) signs.erase(kind.sign);
        for (const std::string& sign : signs) _problems.Add(_file, "", "plan", "nothing has the sign \"{}\"", sign);
    }

    int PlaceOf(int x, int y) const { return y * _recipe.width + x; }
    bool IsOnMap(int x, int y) const { return x >= 0 && y >= 0 && x < _recipe.width && y < _recipe.width; }

    // Shifts the generated land so that its hall comes to the recipe's place, and cuts out the map.
    void CutOutLand() {
        constexpr int Margin = 10;
        const MapModelDao land = MakeNewMap(_tables, _recipe.generator, _recipe.seed);
        // If the generated hall is at (120, 100) and the recipe wants (80, 80), the shift is (40,
        // 20), and map tile (0, 0) comes from there.
        const TileIndex shift = land.headquarter_indices.front() - TileIndex{_recipe.hall[0], _recipe.hall[1]};
        for (int y = 0; y < _recipe.width; ++y) {
            for (int x = 0; x < _recipe.width; ++x) {
                const TileIndex from = TileIndex{x, y} + shift;
                // With a width of 160, tiles 10 to 149 lie inside the margin in each direction.
                const bool isMargin = std::min({x, y, _recipe.width - 1 - x, _recipe.width - 1 - y}) < Margin;
                // The cut can reach beyond the generated land. There the map gets trees, and 1 for
                // productivity and height.
                const TileType tile = land.terrain_list.Get(from, TileType::TREE);
                const bool isFree = tile == TileType::ENEMY_LAND || tile == TileType::AREA_CENTER;
                // The map gets its own ring of enemy land. Enemy land of the generated map would
                // now lie somewhere inside, so it becomes free land. Tiles are appended row by
                // row, which is the order PlaceOf relies on.
                _map.TerrainList.push_back(isMargin ? TileType::ENEMY_LAND : isFree ? TileType::LAND : tile);
                _map.ProductivityList.push_back(land.productivity_list.Get(from, 1));
                _map.HeightList.push_back(land.height_list.Get(from, 1));
            }
        }
        _map.MapWidth = _recipe.width;
        _map.ExtendWidth = Margin;
        _map.HeadquarterIndices = {{_recipe.hall[0], _recipe.hall[1]}};
        // In the middle of the left margin, which is (5, 80) for a width of 160.
        _map.EnemyBornPosList = {{Margin / 2, _recipe.width / 2}};
        _map.EnemyBornDelimiters = {1};
    }

    template <typename Visit>
    void ForEachTileOf(const Area& area, Visit visit) {
        const auto [left, bottom, width, height] = area;
        for (int y = bottom; y < bottom + height; ++y) {
            for (int x = left; x < left + width; ++x) {
                // Ends the area at its first tile off the map, so a misplaced area gives one
                // problem and not one per tile. Tiles visited before stay visited.
                if (!IsOnMap(x, y)) return _problems.Add(_file, "", "", "the tile {}, {} is not on the map", x, y);
                visit(size_t(PlaceOf(x, y)));
            }
        }
    }

    bool IsInEllipse(size_t place, const Area& area) const {
        const auto [left, bottom, width, height] = area;
        const int x = int(place) % _recipe.width, y = int(place) / _recipe.width;
        // Puts the middle of the tile on a scale from -1 to 1. In an area of 4 x 4, the columns
        // are at -0.75, -0.25, 0.25 and 0.75. A corner tile gives 0.5625 + 0.5625, which is over 1
        // and outside, while its neighbour gives 0.625 and is inside.
        const float across = float(2 * (x - left) + 1) / float(width) - 1,
                    up = float(2 * (y - bottom) + 1) / float(height) - 1;
        return across * across + up * up <= 1;
    }

    void Paint(const LandPatch& patch) {
        constexpr std::pair<std::string_view, TileType> Terrains[] = {
            {"", TileType::LAND},        {"land", TileType::LAND},      {"tree", TileType::TREE},
            {"stone", TileType::STONE},  {"water", TileType::WATER},    {"aura", TileType::AURA},
            {"log", TileType::TREE_RES}, {"rock", TileType::STONE_RES}, {"ember", TileType::AURA_RES},
        };
        // The entry without a name only lets the search succeed for a patch that keeps the
        // terrain, and its LAND is not painted. An unknown name skips the whole patch, with its
        // productivity.
        const auto terrain = std::ranges::find(Terrains, patch.tile, &std::pair<std::string_view, TileType>::first);
        if (terrain == std::end(Terrains))
            return _problems.Add(_file, "land", "tile", "no terrain is called \"{}\"", patch.tile);
        const auto paint = [&](size_t place) {
            if (!patch.tile.empty()) _map.TerrainList[place] = terrain->second;
            if (patch.productivity.empty()) return;
            // Counts from the left edge of `at`. With `at` starting at x = 20 and the values 1, 2,
            // 3, column 24 is number 4, and 4 % 3 picks the second value, 2.
            const size_t column = place % size_t(_recipe.width) - size_t(patch.at[0]);
            _map.ProductivityList[place] = patch.productivity[column % patch.productivity.size()];
        };
        const auto paintArea = [&](const Area& area) {
            ForEachTileOf(area, [&](size_t place) {
                if (!patch.round || IsInEllipse(place, area)) paint(place);
            });
        };
        paintArea(patch.at);
        std::ranges::for_each(patch.also, paintArea);
        // Letters are painted tile by tile, and `round` has no effect on them. Going through
        // ForEachTileOf reports letters that lie off the map.
        for (const TileIndex tile : _plan.TilesOf(patch.sign)) ForEachTileOf({tile.x, tile.y, 1, 1}, paint);
    }

    MapUnlockPredefine OpenTiles() {
        MapUnlockPredefine open;
        for (const Area& area : _recipe.open)
            ForEachTileOf(area, [&](size_t place) { open.TileUnlockList.push_back(int(place)); });
        // Open areas may overlap, but each tile should be listed once. Sorting brings equal tiles
        // together, as `unique` needs.
        std::ranges::sort(open.TileUnlockList);
        const auto again = std::ranges::unique(open.TileUnlockList);
        open.TileUnlockList.erase(again.begin(), again.end());
        return open;
    }

    // Reports a missing key itself, so callers only have to leave out the entry when they get
    // null.
    template <typename Row>
    const Row* Find(std::string_view column, const std::string& key) {
        const Row* row = _tables.Get<Row>().Find(key);
        if (!row) _problems.Add(_file, "", column, "no row has the key \"{}\"", key);
        return row;
    }

    BuildingPredefine Buildings() {
        BuildingPredefine town{.HeadQuarterLevel = _recipe.hallLevel};
        town.BuildingList.push_back({HallRow(), {_recipe.hall[0], _recipe.hall[1]}, _recipe.hallInRuins});
        for (const auto& [key, tiles, sign, ruined] : _recipe.buildings) {
            const auto* row = Find<BuildingConfig>("buildings", key);
            if (!row) continue;
            for (const auto& [x, y] : tiles) town.BuildingList.push_back({row->id, {x, y}, ruined});
            const std::vector<TileIndex> corners = _plan.SquaresOf(sign, row->width);
            // SquaresOf returns nothing both for a sign that is not in the plan and for incomplete
            // squares. Only the second is a mistake, and TilesOf tells them apart.
            if (corners.empty() && !_plan.TilesOf(sign).empty())
                _problems.Add(_file, "", "plan", "each {} needs {} x {} letters", key, row->width, row->width);
            for (const TileIndex corner : corners)
                town.BuildingList.push_back({row->id, MiddleOf(corner, row->width), ruined});
        }
        return town;
    }

    int HallRow() const {
        const auto& rows = _tables.Get<BuildingConfig>();
        const BuildingConfig* hall = rows.At(0);
        // Follows one `next` link for each upgrade and stops early at the last level there is.
        for (int level = 0; level < _recipe.hallLevel && rows.At(hall->next); ++level) hall = rows.At(hall->next);
        return hall->id;
    }

    LabPredefine Research() {
        LabPredefine lab;
        for (const std::string& key : _recipe.research) {
            if (const auto* item = Find<LabItemConfig>("research", key)) lab.UnlockLabIds.push_back(item->id);
        }
        return lab;
    }

    SoldierPredefine Army() {
        SoldierPredefine army;
        for (const auto& [key, upgrades] : _recipe.groups) {
            const auto& groups = _tables.Get<SoldierGroupConfig>().Rows();
            // Groups are searched by their key prefix and not by their key, so Find does not serve
            // here.
            const auto group = std::ranges::find(groups, key, &SoldierGroupConfig::soldier_key_prefix);
            if (group == groups.end()) {
                _problems.Add(_file, "", "groups", "no soldiers are called \"{}\"", key);
                continue;
            }
            // Both lists belong together by position, so an unknown group must skip both. The same
            // holds for the towers, which are stored by key and not by id.
            army.SoldierGroupList.push_back(group->id);
            army.SoldierGroupLevelList.push_back(upgrades);
        }
        for (const auto& [key, upgrades] : _recipe.towers) {
            if (!Find<BuildingConfig>("towers", key)) continue;
            army.DefenceTowerList.push_back(key);
            army.DefenceTowerLevelList.push_back(upgrades);
        }
        return army;
    }

    // Stock is stored by resource id, production by resource key. If a key is repeated, stock gets
    // an entry for each, while production keeps the last count.
    ResourcePredefine Stock() {
        ResourcePredefine stock;
        for (const auto& [key, count] : _recipe.stock) {
            if (const auto* resource = Find<ResourceConfig>("stock", key))
                stock.ResourceCountList.push_back({resource->id, count});
        }
        for (const auto& [key, count] : _recipe.production) {
            if (Find<ResourceConfig>("production", key)) stock.ProductionModifyDic[key] = count;
        }
        return stock;
    }

    const std::string _file;
    // Held by reference, as are the tables and problems, so all three must outlive the town.
    const TownRecipe& _recipe;
    const Configurator& _tables;
    Problems& _problems;
    const TownPlan _plan;
    MapPredefine _map;
};

}  // namespace

void PackPreparedTowns(const std::filesystem::path& source, const std::filesystem::path& target,
                       const Configurator& tables, Problems& problems) {
    // Prepared towns are optional: without the folder there is nothing to do and no problem to
    // report.
    if (!std::filesystem::is_directory(source)) return;
    for (const std::filesystem::path& path : JsonFilesIn(source)) {
        const std::string file = "towns" / path.lexically_relative(source);
        if (ReadSource(path, problems).IsNull()) continue;
        TownRecipe recipe;
        try {
            // `file` is passed along for the error text, which is why the problem is added as a
            // finished line.
            ReadJson(StrictJson(ReadSourceText(path)), recipe, file);
        } catch (const JsonError& error) {
            problems.AddLine(error.what());
            continue;
        }
        // The town is written even if building it has added problems, so callers must look at
        // `problems` to know whether it is complete.
        WriteFile(target / path.filename(), WriteJson(Town(file, recipe, tables, problems).Build()));
    }
}
