#include <gtest/gtest.h>

#include "engine/draw/particles.h"
#include "engine/files/folders.h"
#include "engine/screen/renderer.h"
#include "support/allocation_counter.h"

namespace allocation_test {

TEST(Renderer, AnIdleFrameAllocatesNothing) {
    const auto screen = OpenOffScreen(64, 64);
    if (!screen) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    Renderer renderer(*screen, PackedDataFolder() / "shaders");
    MeshData data;
    data.AddFace({{0, 0, 0}, {0, 1, 0}, {1, 0, 0}});
    const Mesh mesh(std::move(data));
    const Material solid("standard"), air("particle", Blend::Mixed);
    const std::vector<Matrix4> places(100, Matrix4::Placed({0, 0, 5}));
    const std::vector<Color> tints(100);
    ParticlePool pool;
    ParticleEffect effect;
    effect.looping = true;
    effect.bursts = {{0.5f, {20, 20}}};
    effect.lifetime = {0.7f, 0.7f};
    ParticleSystem particles(pool, effect);
    particles.Play();

    DrawList list;
    const Texture picture(2, 2);
    const QuadList interface = {{{}}, {{&picture, {}, 1}}};
    const auto draw = [&](int frame) {
        list.Clear();
        list.Draw(mesh, solid, places[0]);
        list.DrawInstances(mesh, solid, places, {{"_BaseColor", tints}});
        particles.Advance(1 / 30.0f, places[0]);
        particles.Draw(list, mesh, air);
        renderer.globals.Set("Time", float(frame));
        renderer.DrawScene(list, {}, {});
        renderer.DrawInterface(interface);
        screen->Show();
    };
    for (int frame = 0; frame < 100; ++frame) draw(frame);
    const AllocationCounter allocations;
    for (int frame = 100; frame < 200; ++frame) draw(frame);
    EXPECT_EQ(allocations.Count(), 0);
}

}  // namespace allocation_test
