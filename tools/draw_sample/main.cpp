// Draws a small town off screen, writes its picture and says how long a frame takes.
#include <fmt/core.h>

#include <algorithm>
#include <chrono>
#include <random>

#include "engine/screen/picture_file.h"
#include "engine/screen/renderer.h"
#include "shapes.h"

namespace {

struct Town {
    Mesh ground, water;
    std::vector<Mesh> houses, trees;
    Material solid{"standard"};
    std::vector<std::vector<Matrix4>> housePlaces, treePlaces;
};

}  // namespace

int main(int argc, char** argv) {
    const auto screen = OpenOffScreen(1280, 720);
    if (!screen) return 1;
    Renderer renderer(*screen, SOURCE_DIR "/content/shaders");
    renderer.renderScale = 0.75f;
    std::minstd_rand random(7);
    const auto pick = [&](float low, float high) { return std::uniform_real_distribution<float>(low, high)(random); };

    constexpr int Width = 120;
    MeshData land;
    for (int y = 0; y < Width; ++y)
        for (int x = 0; x < Width; ++x) {
            const float fx = x, fz = y;
            Color c = Lerp(Color::Hex(0x8DA856), Color::Hex(0xA9B866), pick(0, 1));
            land.AddFace(
                {{fx - .5f, 0, fz - .5f}, {fx - .5f, 0, fz + .5f}, {fx + .5f, 0, fz + .5f}, {fx + .5f, 0, fz - .5f}},
                c);
        }
    Mesh ground(land);
    Material solid("standard");
    Material groundMaterial("standard");
    groundMaterial.castsShadow = false;
    groundMaterial.order = 10;

    std::vector<Mesh> houses, trees;
    const Color roofs[] = {Color::Hex(0xB5533C), Color::Hex(0xC9743F), Color::Hex(0x8C4A3A), Color::Hex(0x5F7A8A)};
    for (int i = 0; i < 4; ++i) {
        MeshData house = Box({1.7f, 0.9f + 0.2f * i, 1.3f}, Color::Hex(0xE8D6B3));
        house.Append(Gable({1.95f, 0.8f, 1.6f}, roofs[i], Color::Hex(0xE8D6B3)),
                     Matrix4::Placed({0, 0.9f + 0.2f * i, 0}));
        house.Append(Box({0.25f, 0.7f, 0.25f}, Color::Hex(0x8A7460)), Matrix4::Placed({0.5f, 1.25f + 0.2f * i, 0.3f}));
        house.Append(Box({0.3f, 0.55f, 0.06f}, Color::Hex(0x6B4A32)), Matrix4::Placed({0, 0, -0.66f}));
        for (float x : {-0.5f, 0.5f})
            house.Append(Box({0.3f, 0.3f, 0.05f}, Color::Hex(0x7FA6B0)), Matrix4::Placed({x, 0.4f, -0.66f}));
        houses.emplace_back(house);
    }
    for (int i = 0; i < 3; ++i) {
        const Color leaf = Color::Hex(i == 0 ? 0x5E8C46 : i == 1 ? 0x6F9A45 : 0x4C7A4A);
        const Color light = Lerp(leaf, Color::Hex(0xC9D46A), 0.25f);
        MeshData tree = Lathe({{0, 0.09f, Color::Hex(0x7A5A3C)}, {0.5f, 0.06f, Color::Hex(0x7A5A3C)}}, 5);
        if (i == 2) {
            tree.Append(Lathe({{0.3f, 0.5f, leaf}, {0.85f, 0, leaf}}, 6, 0.1f));
            tree.Append(Lathe({{0.7f, 0.4f, leaf}, {1.2f, 0, leaf}}, 6, 0.1f));
            tree.Append(Lathe({{1.05f, 0.28f, light}, {1.6f, 0, light}}, 6, 0.1f));
        } else {
            tree.Append(Lathe(
                {{0.35f, 0, leaf}, {0.5f, 0.42f, leaf}, {0.9f, 0.46f, light}, {1.25f, 0.22f, light}, {1.32f, 0, light}},
                6, 0.15f));
        }
        trees.emplace_back(tree);
    }
    std::vector<std::vector<Matrix4>> housePlaces(4), treePlaces(3);
    for (int i = 0; i < 150; ++i) {
        const int gx = i % 15, gz = i / 15;
        housePlaces[i % 4].push_back(Matrix4::Placed({45 + gx * 2.6f, 0, 47 + gz * 2.8f},
                                                     Quaternion::FromEuler({0, 90.0f * (random() % 4), 0})));
    }
    for (int i = 0; i < 3000; ++i) {
        const float x = pick(0, Width), z = pick(0, Width);
        if (x > 43 && x < 84 && z > 45 && z < 75) continue;
        const float s = pick(0.8f, 1.4f);
        treePlaces[i % 3].push_back(
            Matrix4::Placed({x, 0, z}, Quaternion::FromEuler({0, pick(0, 360), 0}), {s, s * pick(0.9f, 1.2f), s}));
    }

    Camera camera;
    camera.rotation = Quaternion::FromEuler({42, 25, 0});
    camera.fieldOfView = 35;
    camera.position = Vector3{63, 0, 60} - camera.rotation * Vector3{0, 0, 38};
    Surroundings around;

    DrawList frame;
    std::vector<double> times;
    for (int i = 0; i < 40; ++i) {
        const auto start = std::chrono::steady_clock::now();
        frame.Clear();
        frame.Draw(ground, groundMaterial, {});
        for (int k = 0; k < 4; ++k) frame.DrawInstances(houses[k], solid, housePlaces[k]);
        for (int k = 0; k < 3; ++k) frame.DrawInstances(trees[k], solid, treePlaces[k]);
        renderer.DrawScene(frame, camera, around);
        const Texture picture = renderer.Picture();
        times.push_back(std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
        if (i == 39) SavePng(picture, argc > 1 ? argv[1] : "draw_sample.png");
    }
    std::ranges::sort(times);
    fmt::print("best {:.1f} median {:.1f} ms\n", times[0], times[times.size() / 2]);
}
