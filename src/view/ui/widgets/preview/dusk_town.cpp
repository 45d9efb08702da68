/*
 * Builds a fixed scene of a town by a bay at dusk and draws it. The constructor shapes the land,
 * water and sky as meshes with coloured corners, then places the houses, trees and grass; Draw
 * only hands over the finished parts. DuskLandHeight is the shared base: the land mesh, the
 * water's depth, the spots for plants and the height of each model come from it, so a change there
 * moves them all together. Plants are scattered by generators with fixed seeds, so the picture is
 * the same each time.
 */
#include "view/ui/widgets/preview/dusk_town.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/model/models.h"
#include "engine/random/seeded_random.h"

namespace {

struct Hill {
    Vector2 top;
    float height, width;

    // A smooth bump that has its full height at the top and about 37% of it at a distance of
    // `width`. The first hill, 6.5 high and 8 wide, adds about 2.4 at 8 units from its top.
    float At(Vector2 place) const {
        const Vector2 way = place - top;
        return height * std::exp(-Dot(way, way) / (width * width));
    }
};
// The first hill's top is also the place of the headquarters in DuskHouses.
constexpr Hill DuskHills[] = {{{4, 13}, 6.5f, 8}, {{-13, 22}, 3.5f, 9}, {{24, 26}, 5, 10},
                              {{-32, 38}, 9, 16}, {{2, 50}, 6, 18},     {{40, 48}, 11, 17}};

// The land's height above the water.
float DuskLandHeight(Vector2 place) {
    const auto [x, z] = place;
    // The shore runs near z = 0, with the land rising by 0.45 per unit of z between a sea floor at
    // -1.5 and a plain at 0.9. The sine makes the shoreline wavy, and the square of x bends it
    // towards smaller z at the sides, by 1.8 units at x = 30.
    float height = std::clamp((z + 0.7f * std::sin(x * 0.37f + 1) + 0.002f * x * x) * 0.45f, -1.5f, 0.9f);
    for (const Hill& hill : DuskHills) height += hill.At(place);
    return height + 0.12f * std::sin(x * 0.9f) * std::sin(z * 0.7f);
}
// A Vector2 on the ground holds x and z, so its y becomes the z of the world.
Vector3 OnDuskLand(Vector2 place) { return {place.x, DuskLandHeight(place), place.y}; }

Color DuskLandColor(Vector3 place) {
    constexpr float HighestSand = 0.2f, LowestGrass = 0.45f;
    // Stays between 0.1 and 0.9, so the meadow varies without reaching either pure green.
    const float meadow = 0.5f + 0.4f * std::sin(place.x * 0.45f) * std::sin(place.z * 0.38f + 1);
    const Color grass = Lerp(Color::Hex(0x7F9C4B), Color::Hex(0x9DB25A), meadow);
    // Sand up to a height of 0.2 and grass from 0.45, with a blend between: a height of 0.325 is
    // half of each.
    const float part = (place.y - HighestSand) / (LowestGrass - HighestSand);
    return Lerp(Color::Hex(0xC8B27A), grass, std::clamp(part, 0.0f, 1.0f));
}

struct House {
    const char* model;
    Vector2 place;
    float turn;
};
constexpr House DuskHouses[] = {
    {"headquarter_2", {4, 13}, 8},  {"library_1", {9.4f, 9.5f}, -14},    {"house_2", {-0.8f, 9.6f}, 14},
    {"house_1", {1.4f, 8.4f}, -4},  {"house_0", {5.6f, 7.4f}, 8},        {"house_2", {8.2f, 5.6f}, -18},
    {"house_1", {-3.8f, 6.2f}, 22}, {"smithy_1", {-1, 4.4f}, 6},         {"house_0", {2.2f, 5.4f}, -10},
    {"house_1", {6.2f, 4}, 8},      {"storehouse_1", {-5, 3.4f}, 10},    {"barracks_1", {12.6f, 4.6f}, -24},
    {"beacon", {14.6f, 9}, -20},    {"arrow_tower", {13.6f, 2.8f}, -10}, {"arrow_tower_final", {-7.6f, 6.4f}, 16},
    {"house_0", {9.6f, 3.2f}, -16}, {"farmland_2", {-12.5f, 7.5f}, 18},  {"logging_camp_1", {-13.5f, 3}, 24},
    {"storm_bell", {-9, 3.2f}, 10}, {"ember_well_1", {2.4f, 2.8f}, 0},
};

// The sky's colour at a height. Between two bands, the colours blend.
struct SkyBand {
    float height;
    Color color;
};
// The heights must ascend, since DuskSkyAt searches them from the bottom up.
const std::array DuskSky = {SkyBand{-20, Color::Hex(0xFFC46B)}, SkyBand{6, Color::Hex(0xFFB765)},
                            SkyBand{28, Color::Hex(0xF08A62)},  SkyBand{58, Color::Hex(0xB5607A)},
                            SkyBand{95, Color::Hex(0x5E4E86)},  SkyBand{150, Color::Hex(0x2E3A6C)},
                            SkyBand{260, Color::Hex(0x1C2850)}};

Color DuskSkyAt(Vector2 place) {
    constexpr Vector2 Sun = {-95, 22};
    // Starts at 1, so that there is a band below, and stops at the last one. A height of 40 lies
    // between the bands at 28 and 58 and takes 0.4 of the upper colour. Heights outside the table
    // keep the colour of its nearest end.
    size_t band = 1;
    while (band + 1 < DuskSky.size() && place.y > DuskSky[band].height) ++band;
    const auto& [low, lower] = DuskSky[band - 1];
    const auto& [high, upper] = DuskSky[band];
    // The sun's glow is an ellipse, 1.5 times as wide as high. Its share is 0.75 at the centre and
    // falls to about 37% of that some 64 units sideways or 42 units up.
    const Vector2 way = {(place.x - Sun.x) / 1.5f, place.y - Sun.y};
    const Color sky = Lerp(lower, upper, std::clamp((place.y - low) / (high - low), 0.0f, 1.0f));
    return Lerp(sky, Color::Hex(0xFFE3A0), 0.75f * std::exp(-Dot(way, way) / 1800));
}

// Picks one of the evenly spaced values a thousandth of the range apart. Each call takes one
// number from the generator, so an added or moved call changes all later picks.
float Between(float lower, float upper, SeededRandom& random) {
    constexpr int Steps = 1000;
    return Lerp(lower, upper, float(random.Next(0, Steps)) / Steps);
}

}  // namespace

DuskTown::DuskTown(Models& models) : _models(models) {
    // The picture never shows night or weather: a material's values take precedence over the global ones.
    for (Material* lit : {&_solid, &_ground}) {
        for (const char* weather : {"Darkness", "Overcast", "WetIntensity", "SnowOpacity"}) lit->Set(weather, 0.0f);
    }
    _solid.Set("LampLight", Color::Hex(0xFFBE62, 0.95f));
    _water.Set("_MainColor", Color::Hex(0x8E6C9C, 0.95f));
    _water.Set("_LightColor", Color::Hex(0xC98F95));
    ShapeLand();
    FillBay();
    PaintSky();
    for (const House& house : DuskHouses) Put(_buildings, house.model, house.place, house.turn, 0.95f);
    PlantWoods();
    PlantGrass();
}

// Draw does not apply this light, so the caller has to set it for the scene.
Surroundings DuskTown::Light() {
    return {.sunColor = Color::Hex(0xFFA860),
            .sunIntensity = 1.25f,
            .sunRotation = Quaternion::FromEuler({13, 118, 0}),
            .shadowStrength = 0,
            .skyColor = Color::Hex(0x6E86B4),
            .equatorColor = Color::Hex(0x7A6E94),
            .groundColor = Color::Hex(0x5E4A5C),
            .fogColor = Color::Hex(0xE08F6A),
            .fogStart = 34,
            .fogEnd = 150};
}

void DuskTown::Draw(DrawList& list) const {
    list.Draw(_sky, _painted, {});
    list.Draw(_land, _ground, {});
    // The water is blended, so it follows the land that shows through it.
    list.Draw(_bay, _water, {});
    _buildings.Draw(list, _solid);
    _plants.Draw(list, _solid);
}

void DuskTown::ShapeLand() {
    constexpr float BelowWater = -0.6f;
    MeshData land;
    for (float z = -6; z < 75; ++z) {
        for (float x = -60; x < 62; ++x) {
            const Vector3 near = OnDuskLand({x, z}), far = OnDuskLand({x, z + 1}),
                          farRight = OnDuskLand({x + 1, z + 1}), nearRight = OnDuskLand({x + 1, z});
            // Leaves out cells whose highest corner is still deeper than 0.6 below the water. A
            // cell with one higher corner stays, so the shore has no holes.
            if (std::max({near.y, far.y, farRight.y, nearRight.y}) < BelowWater) continue;
            land.AddFace({near, far, farRight});
            land.AddFace({near, farRight, nearRight});
        }
    }
    // The colour depends on the position alone, so neighbouring cells agree at their shared
    // corners.
    for (Vertex& corner : land.vertices) corner.color = DuskLandColor(corner.position);
    _land.Replace(std::move(land));
}

void DuskTown::FillBay() {
    MeshData bay;
    for (float z = -20; z < 3; ++z) {
        for (float x = -30; x < 34; ++x) {
            MeshData tile;
            tile.AddFace({{x, 0, z}, {x, 0, z + 1}, {x + 1, 0, z + 1}, {x + 1, 0, z}});
            // The red channel tells the water's depth: 0 at the shore and over land, 0.8 at a
            // depth of 0.5, and 1 from 0.625 down. The surface itself lies flat at height 0.
            for (Vertex& corner : tile.vertices)
                corner.color.r = std::clamp(-1.6f * DuskLandHeight({corner.position.x, corner.position.z}), 0.0f, 1.0f);
            bay.Append(tile);
        }
    }
    _bay.Replace(std::move(bay));
}

void DuskTown::PaintSky() {
    // The sky is an upright wall behind the land. It is cut into tiles because colours are set at
    // corners only, and one large face would lose the bands and the glow.
    constexpr float Distance = 260, Height = 12, Width = 24, HalfLength = 600;
    MeshData sky;
    for (float y = -20; y < 200; y += Height) {
        for (float x = -HalfLength; x < HalfLength; x += Width) {
            MeshData tile;
            tile.AddFace({{x, y, Distance},
                          {x, y + Height, Distance},
                          {x + Width, y + Height, Distance},
                          {x + Width, y, Distance}});
            for (Vertex& corner : tile.vertices) corner.color = DuskSkyAt({corner.position.x, corner.position.y});
            sky.Append(tile);
        }
    }
    _sky.Replace(std::move(sky));
}

void DuskTown::PlantWoods() {
    constexpr int Tries = 900;
    constexpr float HighestWater = 0.5f, TownRadius = 12, Clearance = 2.6f;
    SeededRandom random(7);
    for (int tree = 0; tree < Tries; ++tree) {
        // The strip widens with the distance: at z = 21 it reaches from x = -29.75 to 31.75.
        const float z = Between(1, 61, random), side = 15 + 0.75f * z;
        const Vector2 place = {Between(1 - side, 1 + side, random), z};
        // The town is an ellipse around (3, 7) that reaches 15 units along x and 12 along z.
        const bool isInTown = std::hypot((place.x - 3) / 1.25f, z - 7) < TownRadius;
        // The chance that a tree stands here: 12% in town. Outside it runs from -0.4 to 1.6, so
        // some areas stay bare and others keep each tree that passes the other tests.
        const float thickness = isInTown ? 0.12f : 0.6f + std::sin(place.x * 0.21f + 1) * std::sin(z * 0.17f);
        const std::string kind = fmt::format("nr_tree_{}", random.Next(0, 4));
        const float turn = Between(0, 360, random), scale = Between(0.9f, 1.25f, random);
        const auto isNear = [&](const House& house) { return Distance(house.place, place) < Clearance; };
        // The random pick stands first so that it is made on every try. Behind another test it
        // would sometimes be skipped, and a change to the land or the houses would then shift all
        // later trees.
        if (Between(0, 1, random) > thickness || DuskLandHeight(place) < HighestWater ||
            std::ranges::any_of(DuskHouses, isNear))
            continue;
        Put(_plants, kind, place, turn, scale);
    }
}

void DuskTown::PlantGrass() {
    constexpr int Tufts = 1100;
    constexpr float Beach = 0.45f;
    SeededRandom random(3);
    for (int tuft = 0; tuft < Tufts; ++tuft) {
        // The braces fix the order of the two picks, x before z, which the repeatable picture
        // relies on.
        const Vector2 place = {Between(-20, 22, random), Between(0, 9, random)};
        const std::string kind = fmt::format("grass_{}", random.Next(0, 4));
        const float turn = Between(0, 360, random), scale = Between(0.8f, 1.4f, random);
        // All picks are made before this test, so a tuft left out on the beach does not move the
        // others.
        if (DuskLandHeight(place) > Beach) Put(_plants, kind, place, turn, scale);
    }
}

void DuskTown::Put(ModelCrowd& crowd, const std::string& model, Vector2 place, float turn, float scale) {
    constexpr float Sunk = 0.06f;  // Closes gaps where the ground slopes.
    const Vector3 position = OnDuskLand(place) - Vector3{0, Sunk, 0};
    crowd.Add(_models.Get(model),
              Matrix4::Placed(position, Quaternion::FromEuler({0, turn, 0}), {scale, scale, scale}));
}
