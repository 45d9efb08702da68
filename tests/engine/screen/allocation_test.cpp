#ifndef __SANITIZE_ADDRESS__

#include <gtest/gtest.h>

#include "count_allocations.h"
#include "engine/draw/particles.h"
#include "engine/screen/renderer.h"

namespace allocation_test {

TEST(Renderer, AnIdleFrameAllocatesNothing) {
    const auto screen = OpenOffScreen(64, 64);
    if (!screen) GTEST_SKIP() << "no driver for OpenGL ES 3 without a display";
    Renderer renderer(*screen, "content/shaders");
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
    int64_t before = 0;
    for (int frame = 0; frame < 200; ++frame) {
        if (frame == 100) before = allocations;
        list.Clear();
        list.Draw(mesh, solid, places[0]);
        list.DrawInstances(mesh, solid, places, {{"_BaseColor", tints}});
        particles.Advance(1 / 30.0f, places[0]);
        particles.Draw(list, mesh, air);
        renderer.globals.Set("Time", float(frame));
        renderer.DrawScene(list, {}, {});
        renderer.DrawInterface(list);
        screen->Show();
    }
    EXPECT_EQ(allocations - before, 0);
}

}  // namespace allocation_test

#endif
