#include "town.h"

#include <cmath>

#include "shapes.h"

namespace {

constexpr Color Plaster = Color::Hex(0xEBD9B4), Timber = Color::Hex(0x7B5738), DarkTimber = Color::Hex(0x5C4030);
constexpr Color Stone = Color::Hex(0xB3A892), DarkStone = Color::Hex(0x8D8474), Glass = Color::Hex(0x6E9AA6);
constexpr Color RedTiles = Color::Hex(0xC05A3E), OrangeTiles = Color::Hex(0xD3803F), Slate = Color::Hex(0x5D7688);
constexpr Color Straw = Color::Hex(0xD9B45A), Earth = Color::Hex(0x9A7550), Shore = Color::Hex(0xA98A5C);

// The top of a tile, whose four corners may differ in colour.
template <typename ColorOfCorner>
void AddTile(MeshData& mesh, int x, int z, ColorOfCorner colorOf) {
    const float left = float(x) - 0.5f, low = float(z) - 0.5f;
    mesh.AddFace({{left, 0, low}, {left, 0, low + 1}, {left + 1, 0, low + 1}, {left + 1, 0, low}});
    Vertex* corner = &mesh.vertices.back() - 3;
    corner[0].color = colorOf(x, z);
    corner[1].color = colorOf(x, z + 1);
    corner[2].color = colorOf(x + 1, z + 1);
    corner[3].color = colorOf(x + 1, z);
}

Matrix4 Put(float x, float y, float z, float turn = 0) {
    return Matrix4::Placed({x, y, z}, Quaternion::FromEuler({0, turn, 0}));
}

MeshData House(float length, float height, Color roof) {
    MeshData house = Block({length + 0.1f, 0.18f, 1.35f}, DarkStone);
    house.Append(Block({length, height, 1.25f}, Plaster));
    for (const float x : {-length / 2, length / 2}) {
        for (const float z : {-0.62f, 0.62f}) house.Append(Block({0.09f, height, 0.09f}, Timber), Put(x, 0, z));
    }
    house.Append(Roof({length + 0.3f, 0.85f, 1.65f}, roof, Plaster), Put(0, height, 0));
    house.Append(Block({0.24f, 0.75f, 0.24f}, DarkStone, 0.85f), Put(length / 4, height + 0.25f, 0.3f));
    house.Append(Block({0.3f, 0.6f, 0.05f}, DarkTimber), Put(0, 0, -0.64f));
    for (const float x : {-length / 3, length / 3}) {
        house.Append(Block({0.3f, 0.32f, 0.04f}, Timber), Put(x, height * 0.45f, -0.63f));
        house.Append(Block({0.2f, 0.22f, 0.05f}, Glass), Put(x, height * 0.45f + 0.05f, -0.64f));
    }
    return house;
}

MeshData Tower() {
    MeshData tower = Turned({{0, 0.95f, Stone},
                             {0.3f, 0.8f, Stone},
                             {2.6f, 0.7f, DarkStone},
                             {2.75f, 0.95f, Stone},
                             {3.2f, 0.95f, Stone},
                             {3.2f, 0, Stone}},
                            8);
    tower.Append(Turned({{3.2f, 0.75f, Slate}, {4.5f, 0, Slate}}, 8));
    tower.Append(Turned({{4.4f, 0.03f, Timber}, {5.2f, 0.03f, Timber}, {5.2f, 0, Timber}}, 4));
    tower.Append(Block({0.6f, 0.35f, 0.03f}, RedTiles), Put(0.3f, 4.8f, 0));
    return tower;
}

MeshData Hall() {
    MeshData hall = Block({3.4f, 0.3f, 3.0f}, DarkStone);
    hall.Append(Block({3.1f, 1.7f, 2.4f}, Plaster));
    hall.Append(Roof({3.4f, 1.3f, 2.9f}, RedTiles, Plaster), Put(0, 1.7f, 0));
    hall.Append(Block({1.1f, 3.3f, 1.1f}, Stone), Put(-1.2f, 0, -0.9f));
    hall.Append(Turned({{3.3f, 0.95f, Slate}, {4.7f, 0, Slate}}, 4), Put(-1.2f, 0, -0.9f, 45));
    hall.Append(Block({0.6f, 0.95f, 0.08f}, DarkTimber), Put(0.5f, 0, -1.2f));
    for (const float x : {-0.2f, 1.2f}) hall.Append(Block({0.28f, 0.6f, 0.05f}, Glass), Put(x, 0.7f, -1.21f));
    return hall;
}

MeshData Mill() {
    MeshData mill = Turned({{0, 0.9f, Plaster}, {1.9f, 0.62f, Plaster}, {1.9f, 0.8f, Straw}, {2.6f, 0, Straw}}, 8);
    for (int blade = 0; blade < 4; ++blade) {
        const Matrix4 turned = Matrix4::Placed({0, 1.9f, -0.85f}, Quaternion::FromEuler({0, 0, 20 + 90.0f * blade}));
        mill.Append(Block({0.06f, 1.5f, 0.05f}, DarkTimber), turned);
        mill.Append(Block({0.34f, 1.1f, 0.02f}, Plaster), turned * Put(0.17f, 0.35f, 0));
    }
    return mill;
}

MeshData Broadleaf(Color leaves) {
    const Color lit = Lerp(leaves, Color::Hex(0xD8DC72), 0.3f), shaded = Lerp(leaves, Color::Hex(0x2F5240), 0.25f);
    MeshData tree = Turned({{0, 0.1f, Timber}, {0.5f, 0.06f, Timber}}, 5);
    tree.Append(
        Turned({{0.35f, 0, shaded}, {0.5f, 0.38f, leaves}, {0.9f, 0.45f, lit}, {1.25f, 0.2f, lit}, {1.32f, 0, lit}}, 7,
               0.12f));
    return tree;
}

MeshData Conifer(Color needles) {
    const Color lit = Lerp(needles, Color::Hex(0xB9CC70), 0.25f);
    MeshData tree = Turned({{0, 0.08f, Timber}, {0.35f, 0.07f, Timber}}, 5);
    tree.Append(Turned({{0.28f, 0.48f, needles}, {0.85f, 0.12f, needles}}, 7, 0.08f));
    tree.Append(Turned({{0.7f, 0.38f, needles}, {1.2f, 0.08f, needles}}, 7, 0.08f));
    tree.Append(Turned({{1.08f, 0.27f, lit}, {1.7f, 0, lit}}, 7, 0.08f));
    return tree;
}

}  // namespace

Town::Town() : _tiles(size_t(Width) * Width, Tile::Grass) {
    LayOut();
    BuildGround();
    Settle();
    Plant();
    LightFires();
    _low.castsShadow = _land.castsShadow = false;
    _land.order = 1;  // Most of it lies behind the rest.
}

void Town::LayOut() {
    for (int z = 0; z < Width; ++z) {
        for (int x = 0; x < Width; ++x) {
            const float river = 57 + 3.5f * std::sin(float(x) * 0.13f) + 1.5f * std::sin(float(x) * 0.31f);
            const float lake = std::hypot(float(x) - 36, float(z) - 58);
            if (std::abs(float(z) - river) < 2 || lake < 5) At(x, z) = Tile::Water;
            if (At(x, z) == Tile::Water && x != 50) continue;
            const bool lane = (z == 42 && x > 36 && x < 66) || (x == 60 && z > 36 && z < 52);
            if (x == 50 || z == 50 || lane) At(x, z) = Tile::Path;
            if (At(x, z) == Tile::Grass && x > 61 && x < 69 && z > 44 && z < 50) At(x, z) = Tile::Field;
            if (At(x, z) == Tile::Grass && x > 30 && x < 38 && z > 36 && z < 42) At(x, z) = Tile::Field;
        }
    }
}

void Town::BuildGround() {
    constexpr int BlockWidth = 20;  // Small enough that the camera never sees all of them.
    for (int z = 0; z < Width; z += BlockWidth) {
        for (int x = 0; x < Width; x += BlockWidth) {
            MeshData land;
            for (int i = 0; i < BlockWidth * BlockWidth; ++i) AddLand(land, x + i % BlockWidth, z + i / BlockWidth);
            _ground.emplace_back(std::move(land));
        }
    }

    const auto isShore = [&](int cornerX, int cornerZ) {
        for (const int z : {cornerZ - 1, cornerZ}) {
            for (const int x : {cornerX - 1, cornerX}) {
                if (x >= 0 && x < Width && z >= 0 && z < Width && At(x, z) != Tile::Water) return true;
            }
        }
        return false;
    };
    MeshData water;
    for (int z = 0; z < Width; ++z) {
        for (int x = 0; x < Width; ++x) {
            if (At(x, z) != Tile::Water) continue;
            AddTile(water, x, z, [&](int cornerX, int cornerZ) {
                return isShore(cornerX, cornerZ) ? Color{0, 0, 0, 1} : Color{};
            });
        }
    }
    _water.Replace(std::move(water));
}

void Town::AddLand(MeshData& land, int x, int z) {
    const Tile tile = At(x, z);
    if (tile == Tile::Water) return;
    AddTile(land, x, z, [&](int cornerX, int cornerZ) {
        if (tile == Tile::Path) return Lerp(Color::Hex(0xD2B583), Color::Hex(0xC4A573), float((x * 7 + z * 3) % 5) / 4);
        if (tile == Tile::Field) return Earth;
        const float wide = std::sin(float(cornerX) * 0.5f) * std::sin(float(cornerZ) * 0.43f + 1);
        const float fine = std::sin(float(cornerX + cornerZ) * 1.3f);
        return Lerp(Color::Hex(0x8FAF55), Color::Hex(0xB4BE68), 0.5f + 0.33f * wide + 0.17f * fine);
    });
    for (int side = 0; side < 4; ++side) {
        const Vector3 outward = Quaternion::FromEuler({0, 90.0f * float(side), 0}) * Vector3{0, 0, 1};
        const int nextX = x + int(std::lround(outward.x)), nextZ = z + int(std::lround(outward.z));
        if (nextX < 0 || nextX >= Width || nextZ < 0 || nextZ >= Width || At(nextX, nextZ) != Tile::Water) continue;
        MeshData bank;
        bank.AddFace({{0.5f, -0.6f, 0.5f}, {0.5f, 0, 0.5f}, {-0.5f, 0, 0.5f}, {-0.5f, -0.6f, 0.5f}}, Shore);
        land.Append(bank, Put(float(x), 0, float(z), 90.0f * float(side)));
    }
}

bool Town::IsFree(float x, float z, int reach) {
    for (int tileZ = int(z + 0.5f) - reach; tileZ <= int(z + 0.5f) + reach; ++tileZ) {
        for (int tileX = int(x + 0.5f) - reach; tileX <= int(x + 0.5f) + reach; ++tileX) {
            if (tileX < 0 || tileX >= Width || tileZ < 0 || tileZ >= Width || At(tileX, tileZ) != Tile::Grass)
                return false;
        }
    }
    return true;
}

size_t Town::Add(MeshData shape, const Material& surface) {
    _kinds.push_back({Mesh(std::move(shape)), &surface, {}});
    return _kinds.size() - 1;
}

void Town::Place(size_t kind, float x, float z, float turn, float scale) {
    _kinds[kind].places.push_back(
        Matrix4::Placed({x, 0, z}, Quaternion::FromEuler({0, turn, 0}), {scale, scale, scale}));
    At(int(x + 0.5f), int(z + 0.5f)) = Tile::Taken;
}

void Town::Settle() {
    const auto build = [&](size_t kind, float x, float z, float turn, int reach) {
        if (!IsFree(x, z, reach)) return;
        Place(kind, x, z, turn);
        for (int dz = -reach; dz <= reach; ++dz) {
            for (int dx = -reach; dx <= reach; ++dx) At(int(x) + dx, int(z) + dz) = Tile::Taken;
        }
    };
    build(Add(Hall()), 52, 47, 0, 1);
    const size_t mill = Add(Mill()), tower = Add(Tower());
    build(mill, 71, 52, 20, 1);
    build(mill, 34, 46, -15, 1);
    for (const Vector2 place : {Vector2{44, 53}, {56, 53}, {34, 33}, {66, 33}}) build(tower, place.x, place.y, 0, 1);

    _houses = {Add(House(1.7f, 1.0f, RedTiles)), Add(House(2.0f, 0.9f, OrangeTiles)), Add(House(1.6f, 1.35f, Slate)),
               Add(House(1.5f, 0.9f, Straw))};
    for (int tries = 0; tries < 2500; ++tries) {
        const float x = std::round(Random(28, 74)), z = std::round(Random(26, 72));
        const bool byPath = At(int(x), int(z) - 2) == Tile::Path || At(int(x) - 2, int(z)) == Tile::Path ||
                            At(int(x), int(z) + 2) == Tile::Path || At(int(x) + 2, int(z)) == Tile::Path;
        if (byPath || tries % 9 == 0) build(_houses[tries % 4], x, z, 90 * std::floor(Random(0, 4)), 1);
    }
}

void Town::Plant() {
    const size_t green = Add(Broadleaf(Color::Hex(0x6E9B48))), pale = Add(Broadleaf(Color::Hex(0x87A44A)));
    const size_t autumnal = Add(Broadleaf(Color::Hex(0xC98F45))), conifer = Add(Conifer(Color::Hex(0x4F7F53)));
    const size_t rock =
        Add(Turned({{0, 0.42f, Stone}, {0.22f, 0.38f, Stone}, {0.4f, 0.15f, Stone}, {0.42f, 0, Stone}}, 6, 0.2f));
    const size_t crop =
        Add(Turned({{0, 0.1f, Color::Hex(0xB9A043)}, {0.35f, 0.14f, Straw}, {0.42f, 0, Straw}}, 4), _low);
    for (int i = 0; i < 6000; ++i) {
        const float x = Random(0, Width - 1), z = Random(0, Width - 1);
        const float fromCenter = std::hypot(x - Center().x, z - Center().z);
        const float grove = std::sin(x * 0.35f) + std::sin(z * 0.3f + x * 0.12f);
        if (!IsFree(x, z, 0) || Random(0, 40) > fromCenter + grove * 12) continue;
        size_t kind = i % 2 ? green : pale;
        if (grove > 0.4f) kind = conifer;
        if (i % 23 == 0) kind = autumnal;
        if (i % 31 == 0) kind = rock;
        Place(kind, x, z, Random(0, 360), Random(0.8f, 1.35f));
    }
    for (int z = 0; z < Width; ++z) {
        for (int x = 0; x < Width; ++x) {
            if (At(x, z) != Tile::Field) continue;
            for (const float row : {-0.22f, 0.22f}) {
                for (const float plant : {-0.35f, 0.0f, 0.35f}) {
                    Place(crop, float(x) + plant, float(z) + row, Random(0, 90), Random(0.8f, 1.1f));
                }
            }
        }
    }
}

void Town::LightFires() {
    ParticleEffect smoke;
    smoke.looping = true;
    smoke.ratePerSecond = {1.5f, 2.5f};
    smoke.spread = 12;
    smoke.startSpeed = {0.5f, 0.7f};
    smoke.startSize = {0.25f, 0.4f};
    smoke.lifetime = {2.5f, 3.5f};
    smoke.gravity = -0.05f;
    smoke.sizeOverLife = Curve::Straight({{0, 0.4f}, {0.6f, 1}, {1, 1.3f}});
    smoke.colorOverLife = {{{0, Color::Hex(0xE9E2D6, 0.8f)}, {1, Color::Hex(0xF4F0E8, 0)}}};
    for (const size_t house : _houses) {
        for (const Matrix4& place : _kinds[house].places) {
            if (Random(0, 1) < 0.7f) continue;
            _smoke.push_back({place * Put(0.45f, 2.1f, 0.3f), std::make_unique<ParticleSystem>(_pool, smoke)});
            _smoke.back().particles->Play();
        }
    }
    _puff.Replace(Turned({{-0.5f, 0, {}}, {-0.3f, 0.4f, {}}, {0.2f, 0.45f, {}}, {0.5f, 0, {}}}, 6));

    std::vector<Vector3> circle;
    for (int i = 0; i < 48; ++i) circle.push_back(Quaternion::FromEuler({0, i * 7.5f, 0}) * Vector3{0, 0, 3.2f});
    _ring.Replace(LineAlong(circle, true));
    _mark.Set("_BaseColor", Color::Hex(0xFFF3C4, 0.85f));
    _mark.Set("_Width", 0.12f);
}

void Town::Advance(float seconds) {
    for (const Smoke& smoke : _smoke) smoke.particles->Advance(seconds, smoke.chimney);
}

void Town::Draw(DrawList& list) const {
    for (const Mesh& block : _ground) list.Draw(block, _land, {});
    for (const Kind& kind : _kinds) list.DrawInstances(kind.mesh, *kind.surface, kind.places);
    list.Draw(_water, _waterSurface, Put(0, -0.25f, 0));
    list.Draw(_ring, _mark, Put(52, 0.06f, 47));
    for (const Smoke& smoke : _smoke) smoke.particles->Draw(list, _puff, _smokeSurface);
}
