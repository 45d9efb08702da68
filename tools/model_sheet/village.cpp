#include "village.h"

#include <cmath>
#include <string_view>

namespace {

// One string per row of tiles, from the far side to the near one.
// T forest, R rocks, E ember ground, ~ water, # road, W wall, F field, . grass.
constexpr std::string_view Map[] = {
    "TTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTT", "TTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTT",
    "TTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTTT", "TTTTTTTTTTTTTT.TTTTTTTTTTTTTTTTTTTTTTTTTTTTT",
    "TTTTTTTTTT........TTTTTTTTTTTTTTTTT.TTTTTTTT", "TTTTTTT.....RRR.....TTTTTTTTTT.......TTTTTTT",
    "TTTTTT.....RRRRR.....TTTT................TTT", "TTTTT.......RRR...........WWWWWWWWWWWW....TT",
    "TTTT......................W..........W....TT", "TTT.....WWWWWWWWWWWWWWWWWWW..........W.....T",
    "TT......W............#...............W......", "TT......W............#...............W......",
    "T.......W............#...............W......", "T.......W....#########........########......",
    "........W....#.......#........#......W......", "........W....#.......#........#......W......",
    "........W....#.......#........#......W...E..", "########.#############................EEE...",
    "........W....#.......#........#......W.EEE..", "........W....#.......##########......W......",
    "........W....#.......#........#......W......", "T.......W....#.......#........#......W......",
    "TT......W....#########........#......W....~~", "TTT.....W............#........#......W~~~~~~",
    "TTTT....WWWWWWWWWWWW.#.WWWWWWWWWWWWWWW~~~~~~", "TTTTT................#............~~~~~~~~~~",
    "TTTTTT..FFFFFFF......#.........~~~~~~~~~~~~~", "TTTTTT..FFFFFFF......#......~~~~~~~~~~......",
    "TTTTTT..FFFFFFF......#....~~~~~~~~.....TTTTT", "TTTTTTT.FFFFFFF......#..~~~~~~~......TTTTTTT",
    "TTTTTTTT............~#~~~~~~......TTTTTTTTTT", "TTTTTTTTTTT...~~~~~~~#~~~~......TTTTTTTTTTTT",
    "TTTTTTT~~~~~~~~~~~~~~#~......TTTTTTTTTTTTTTT", "~~~~~~~~~~~~~~.......#....TTTTTTTTTTTTTTTTTT",
};

struct House {
    const char* name;
    float x, z;
    int width;
    float turn = 0;
};
constexpr House Houses[] = {
    {"headquarter_1", 25.5f, 17.5f, 4}, {"house_0", 15.5f, 22.5f, 2},        {"house_1", 18.5f, 22.5f, 2},
    {"house_0", 15.5f, 18.5f, 2, 180},  {"house_2", 18.5f, 18.5f, 2},        {"house_1", 15.5f, 14.5f, 2},
    {"house_0", 18.5f, 14.5f, 2, 90},   {"storehouse_1", 11.5f, 18.5f, 2},   {"storehouse_0", 11.5f, 14.5f, 2},
    {"library_1", 25.0f, 12.0f, 3},     {"smithy_1", 34.0f, 16.0f, 3},       {"barracks_1", 33.0f, 22.0f, 3},
    {"farmland_2", 17.0f, 7.0f, 3},     {"logging_camp_1", 11.5f, 26.5f, 2}, {"stone_quarry_1", 16.5f, 27.5f, 2},
    {"ember_well_1", 39.5f, 18.5f, 2},  {"arrow_tower", 10.5f, 22.5f, 2},    {"arrow_tower_final", 28.5f, 24.5f, 2},
    {"catapult", 34.5f, 11.5f, 2},      {"beacon", 34.5f, 25.5f, 2},         {"storm_bell", 10.5f, 10.5f, 2},
    {"house_2", 24.5f, 22.5f, 2},       {"house_1", 27.5f, 21.5f, 2, 90},    {"house_1", 33.5f, 19.0f, 2, 90},
};

MeshData Tile(float x, float z, Color color) {
    MeshData tile;
    tile.AddFace({{x - 0.5f, 0, z - 0.5f}, {x - 0.5f, 0, z + 0.5f}, {x + 0.5f, 0, z + 0.5f}, {x + 0.5f, 0, z - 0.5f}},
                 color);
    return tile;
}

}  // namespace

Village::Village(Models& models) : _models(models) {
    _grass.castsShadow = false;
    BuildGround();
    for (int z = 0; z < Depth; ++z) {
        for (int x = 0; x < Width; ++x) PlaceTile(x, z);
    }
    for (const auto& [name, x, z, width, turn] : Houses)
        Add(name, {x, 0, z}, turn, (float(width) - 0.3f) / float(width));
}

char Village::At(int x, int z) const {
    return x < 0 || x >= Width || z < 0 || z >= Depth ? ' ' : Map[Depth - 1 - z][size_t(x)];
}

bool Village::IsForest(int left, int near, int width) const {
    for (int tile = 0; tile < width * width; ++tile) {
        if (At(left + tile % width, near + tile / width) != 'T') return false;
    }
    return true;
}

void Village::BuildGround() {
    MeshData ground, water;
    const auto grassAt = [](int x, int z) {
        const float wave = std::sin(float(x) * 0.45f) * std::sin(float(z) * 0.38f + 1) + 0.3f * std::sin(float(x + z));
        return Lerp(Color::Hex(0x7F9C4B), Color::Hex(0x9DB25A), 0.5f + 0.4f * wave);
    };
    for (int z = 0; z < Depth; ++z) {
        for (int x = 0; x < Width; ++x) {
            const bool wet = At(x, z) == '~';
            MeshData tile = Tile(float(x), float(z), {});
            for (Vertex& corner : tile.vertices) {
                const int cornerX = int(std::floor(corner.position.x + 1)),
                          cornerZ = int(std::floor(corner.position.z + 1));
                bool shore = false;
                for (const auto& [dx, dz] : {std::pair(0, 0), {-1, 0}, {0, -1}, {-1, -1}})
                    shore = shore || (At(cornerX + dx, cornerZ + dz) != '~') == wet;
                corner.color = wet     ? (shore ? Color{0, 0, 0} : Color{})
                               : shore ? Color::Hex(0xC8B27A)
                                       : grassAt(cornerX, cornerZ);
            }
            (wet ? water : ground).Append(tile);
        }
    }
    _ground.Replace(std::move(ground));
    _water.Replace(std::move(water));
}

void Village::PlaceTile(int x, int z) {
    const auto chance = [&] { return std::uniform_real_distribution<float>(0, 1)(_random); };
    const Vector3 place = {float(x), 0, float(z)};
    const auto pick = [&](const std::string& start, int count) {
        return start + std::to_string(int(chance() * float(count)));
    };
    const char kind = At(x, z);
    if (kind == '#') Join("road_1_", kind, x, z);
    if (kind == 'W') Join("wall_1_", kind, x, z);
    if (kind == 'F') Add("farmland", place);
    if (kind == 'R') Add(pick("nr_stone_", 3), place, chance() * 360, 0.9f + 0.2f * chance());
    if (kind == 'E') Add(pick("nr_aura_", 2), place, chance() * 360);
    if (kind == 'T') {
        // Some forest blocks of 3 x 3 tiles hold one large model.
        const int left = x / 3 * 3, near = z / 3 * 3;
        const int width = IsForest(left, near, 3) ? 1 + (left + near * 2) / 3 % 3 : 1;
        const float turn = chance() * 360, scale = 0.9f + 0.2f * chance();
        if (width == 1 || x >= left + width || z >= near + width)
            Add(pick("nr_tree_", 4), place, turn, scale);
        else if (x == left && z == near)
            Add(width == 3 ? pick("nr_tree_3x3_", 2) : pick("nr_tree_2x2_", 3),
                place + Vector3{float(width - 1) / 2, 0, float(width - 1) / 2}, turn, scale);
    }
    if (kind == '.' || kind == 'R') {
        for (int i = 0; i < 4; ++i)
            Add(pick("grass_", 4), place + Vector3{chance() - 0.5f, 0, chance() - 0.5f}, chance() * 360,
                0.8f + 0.6f * chance());
    }
}

void Village::Join(const std::string& name, char kind, int x, int z) {
    // Indexed by `joints`: the last digit of the model's name, and the number of quarter turns.
    constexpr int Pieces[16][2] = {{0, 0}, {1, 3}, {1, 2}, {3, 2}, {1, 1}, {2, 1}, {3, 1}, {4, 1},
                                   {1, 0}, {3, 3}, {2, 0}, {4, 2}, {3, 0}, {4, 3}, {4, 0}, {5, 0}};
    const int joints =
        8 * (At(x - 1, z) == kind) + 4 * (At(x, z + 1) == kind) + 2 * (At(x + 1, z) == kind) + (At(x, z - 1) == kind);
    const auto& [piece, turns] = Pieces[joints];
    Add(name + std::to_string(piece), {float(x), 0, float(z)}, 90 * float(turns));
}

void Village::Add(const std::string& name, Vector3 position, float turn, float scale) {
    _places[name].push_back(Matrix4::Placed(position, Quaternion::FromEuler({0, turn, 0}), {scale, scale, scale}));
}

void Village::Draw(DrawList& list) const {
    list.Draw(_ground, _land, {});
    list.Draw(_water, _waterSurface, Matrix4::Placed({0, -0.15f, 0}));
    for (const auto& [name, places] : _places) {
        const Model& model = _models.Get(name);
        const std::vector<Matrix4> parts = ModelPose(model).Places();
        for (size_t i = 0; i < parts.size(); ++i) {
            std::vector<Matrix4> placed;
            for (const Matrix4& place : places) placed.push_back(place * parts[i]);
            list.DrawInstances(model.parts[i].mesh, name.starts_with("grass") ? _grass : _solid, placed);
        }
    }
}
