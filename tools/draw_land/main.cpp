#include <fmt/ranges.h>

#include <algorithm>
#include <filesystem>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/job/job_workers.h"
#include "engine/program/program.h"
#include "engine/record/json.h"
#include "engine/screen/picture_file.h"
#include "sim/building/building_model.h"
#include "sim/core/consts.h"
#include "sim/data/localization.h"
#include "sim/map/flow_fields.h"
#include "sim/map/map_model.h"
#include "sim/map/navigation.h"
#include "sim/match/local_server.h"
#include "sim/match/match.h"
#include "sim/math/collision_detect_helper.h"

namespace {

constexpr std::string_view Usage = R"(draw_land: draws the land that a seed makes
  PICTURE        the PNG file to write
  --town NAME    draws a prepared town of content/towns instead
  --seed N       the seed of the map
  --generator N  the kind of land: an index into MAP_GENERATOR_KEYS
  --group N      the spawn group whose way to the headquarters the arrows show; 0 by default
  --scale N      pixels per tile; 6 by default
White: headquarters and other buildings. Red: where enemies gather. Yellow: a soldier's path to there.)";

constexpr Color ArrowColor = Color::Hex(0x2b4020);

// A map of coloured tiles with lines on it, seen from above: x to the right, y up.
class Picture {
public:
    Picture(int tiles, int scale) : _scale(scale), _pixels(tiles * scale, tiles * scale) {}

    void Fill(TileIndex tile, Color color) {
        for (int y = 0; y < _scale; ++y) {
            for (int x = 0; x < _scale; ++x) Dot(float(tile.x * _scale + x), float(tile.y * _scale + y), color);
        }
    }

    // Draws a line. Positions are in tiles, and whole numbers are the corners of tiles.
    void Line(Vector2 from, Vector2 to, Color color) {
        const Vector2 way = to - from;
        const int steps = std::max(1, int(std::max(std::abs(way.x), std::abs(way.y)) * float(_scale)));
        for (int step = 0; step <= steps; ++step) {
            const Vector2 place = from + way * (float(step) / float(steps));
            Dot(place.x * float(_scale), place.y * float(_scale), color);
        }
    }

    const Texture& Pixels() const { return _pixels; }

private:
    void Dot(float x, float y, Color color) { _pixels.SetPixel(int(x), int(y), color); }

    int _scale;
    Texture _pixels;
};

Color GroundColor(const MapModel& land, const MapGrid& grid, TileIndex tile) {
    const Color color = land.GetTerrainInfo(grid.terrain[tile]).color;
    if (grid.terrain[tile] == TileType::TREE) return Lerp(color, Color(), land.Data().height_list[tile] * 0.03f);
    if (IsTerrainForBuilding(grid.terrain[tile]))  // Fertile land is darker.
        return Lerp(color, Color::Hex(0x2f5d1e), float(grid.productivity[tile]) * 0.08f);
    return color;
}

Picture Draw(const Match& match, int group, int scale) {
    const auto& land = match.Need<MapModel>();
    const auto& grid = match.Need<MapGrid>();
    const auto& flow = match.Need<FlowFields>();
    Picture picture(grid.Width(), scale);
    ForEachTile(grid.Width(), [&](TileIndex tile) { picture.Fill(tile, GroundColor(land, grid, tile)); });
    for (const auto& born : land.GetEnemyBornIndices()) {
        for (const TileIndex tile : born) picture.Fill(tile, Color::Hex(0xc0392b));
    }

    constexpr int ArrowDistance = 4;
    ForEachTile(grid.Width() / ArrowDistance, [&](TileIndex arrow) {
        const TileIndex tile = {arrow.x * ArrowDistance + 1, arrow.y * ArrowDistance + 1};
        const int direction = flow.GetTargetDirection(tile, group);
        if (direction < 0) return;
        const auto along = [&](int turn) {
            const TileIndex way = CollisionDetectHelper::GetDirByDirIndex((direction + turn) % 8);
            return Vector2{float(way.x), float(way.y)};
        };
        const Vector2 middle = {float(tile.x) + 0.5f, float(tile.y) + 0.5f}, tip = middle + along(0);
        picture.Line(middle - along(0), tip, ArrowColor);
        for (const int back : {3, 5}) picture.Line(tip, tip + along(back) * 0.6f, ArrowColor);
    });

    const auto fill = [&](TileIndex building, int width) {
        for (const TileIndex tile : MapAlgorithms::GetItemCoveredIndexByIndex(building, width))
            picture.Fill(tile, Color());
    };
    for (const TileIndex headquarters : land.GetHeadquarterIndices()) fill(headquarters, 4);
    for (const BuildingDao* building : match.Need<BuildingModel>().GetBuildingList())
        fill(building->index, building->config->width);
    const NavPath path = match.Need<Navigation>().GetPathFromToInMap(
        land.GetHeadquarterIndices()[0], land.GetEnemyBornIndicesListByDayCount(group)[0], NavMap::Soldier);
    for (size_t i = 1; i < path.points.size(); ++i) {
        const Vector3 from = path.points[i - 1].ToVector3(), to = path.points[i].ToVector3();
        picture.Line({from.x, from.z}, {to.x, to.z}, Color::Hex(0xffd23f));
    }
    return picture;
}

std::vector<std::string> TownNames() {
    std::vector<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(PackedDataFolder() / "Guide"))
        names.push_back(file.path().stem().string());
    std::ranges::sort(names);
    return names;
}

int Run(const Options& options) {
    Scope app;
    app.Make<JobWorkers>(1);
    app.Make<Localization>();
    auto& tables = app.Make<Configurator>();
    tables.Load(PackedDataFolder() / Consts::CommonConfigName);
    const int generators = int(tables.GetParameters().MAP_GENERATOR_KEYS.size());
    MatchSetup setup = {.generatorIndex = options.Number("--generator", 0, 0, generators - 1),
                        .seed = options.Number("--seed", 1)};
    if (const std::string town = options.Text("--town"); !town.empty()) {
        const std::filesystem::path file = PackedDataFolder() / "Guide" / (town + ".json");
        const std::optional<std::string> text = ReadFile(file);
        if (!text)
            throw std::runtime_error(fmt::format("there is no town {}, but: {}", town, fmt::join(TownNames(), ", ")));
        ReadJson(*text, setup.predefinedSave.emplace(), file.string());
    }
    LocalServer server;
    Match match(app, setup, server);
    match.Start();
    const int groups = int(match.Need<MapModel>().GetEnemyBornIndices().size());
    const Picture picture =
        Draw(match, options.Number("--group", 0, 0, groups - 1), options.Number("--scale", 6, 1, 20));
    return SavePng(picture.Pixels(), options.Text("PICTURE")) ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) { return RunProgram(Usage, count, arguments, Run); }
