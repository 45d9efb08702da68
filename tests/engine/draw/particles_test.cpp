/*
 * Checks particle systems by advancing them in steps and reading back what they would draw. Look
 * sends a system through a draw list and a batch list, so the tests see the same values as a
 * shader. The systems take their particles from one pool, which is part of the fixture and so
 * outlives them. Play must come before Advance, or nothing appears.
 */
#include "engine/draw/particles.h"

#include <gtest/gtest.h>

#include <cstring>

#include "engine/draw/batch_list.h"

namespace particles_test {

class ParticlesTest : public testing::Test {
protected:
    struct Seen {
        Vector4 placeAndSize;
        Color tint;
    };

    static std::vector<Seen> Look(const ParticleSystem& system) {
        MeshData data;
        data.AddFace({{0, 0, 0}, {0, 1, 0}, {1, 0, 0}});
        const Mesh mesh(data);
        const Material material("particle", Blend::Mixed);
        DrawList list;
        system.Draw(list, mesh, material);
        BatchList batches;
        // The material is mixed, so its things are found only in the transparent pass.
        batches.Build(list, Pass::Transparent, {});
        if (batches.Batches().empty()) return {};
        const Batch& batch = batches.Batches()[0];
        const auto inputs = batches.Inputs(batch);
        std::vector<Seen> seen(batch.count);
        for (size_t i = 0; i < batch.count; ++i) {
            // Relies on the order in which Draw passes its columns: place and size first, then
            // tint. A change of order there needs the same change here.
            std::memcpy(&seen[i].placeAndSize, &batches.Data()[inputs[0].offset + i * sizeof(Vector4)],
                        sizeof(Vector4));
            std::memcpy(&seen[i].tint, &batches.Data()[inputs[1].offset + i * sizeof(Color)], sizeof(Color));
        }
        return seen;
    }

    ParticlePool pool;
    Matrix4 source = Matrix4::Placed({10, 0, 0}, {}, {2, 2, 2});
};

TEST_F(ParticlesTest, FlyGrowAndFadeFromABurst) {
    ParticleEffect effect;
    effect.bursts = {{0, {3, 3}}};
    effect.spread = 0;
    effect.startSpeed = {4, 4};
    effect.startSize = {0.5f, 0.5f};
    effect.lifetime = {2, 2};
    effect.gravity = 2;
    effect.sizeOverLife = Curve::Straight({{0, 1}, {1, 3}});
    effect.colorOverLife = {{{0, Color{1, 1, 1, 1}}, {1, Color{1, 1, 1, 0}}}};
    ParticleSystem system(pool, effect);
    system.Advance(1, source);
    EXPECT_TRUE(Look(system).empty()) << "nobody played it yet";

    system.Play();
    system.Advance(0.1f, source);
    ASSERT_EQ(Look(system).size(), 3u);
    // The source is now elsewhere and has lost its scale of 2, but the particles keep what they
    // had at birth.
    system.Advance(1, Matrix4::Placed({-50, 0, 0}));
    const Seen half = Look(system)[0];
    EXPECT_NEAR(half.placeAndSize.x, 10, 1e-4) << "what flies does not follow its source";
    // Speed 4 times scale 2 gives 8 in one second, from which gravity takes 2.
    EXPECT_NEAR(half.placeAndSize.y, 8 - 2, 1e-4);
    // Half of the lifetime of 2 is over, so the curve from 1 to 3 gives 2. The size is 0.5 * 2 *
    // scale 2 = 2.
    EXPECT_NEAR(half.placeAndSize.w, 2, 1e-4);
    EXPECT_NEAR(half.tint.a, 0.5f, 1e-4);
    system.Advance(1, source);
    EXPECT_TRUE(Look(system).empty());
    EXPECT_FALSE(system.IsPlaying());
}

TEST_F(ParticlesTest, ComeAtTheirRateWhateverTheSteps) {
    ParticleEffect effect;
    effect.duration = 2;
    effect.ratePerSecond = {30, 30};
    effect.lifetime = {100, 100};
    // 30 a second for 2 seconds make 60, whether in small steps or in a single one of 5 seconds
    // that goes far beyond the duration. The long lifetime keeps them all countable.
    for (const float step : {0.01f, 0.3f, 5.0f}) {
        ParticleSystem system(pool, effect);
        system.Play();
        for (float time = 0; time < 5; time += step) {
            if (time > 1 && time < 1.9f) system.Play();  // Playing a running system changes nothing.
            system.Advance(step, source);
        }
        EXPECT_NEAR(float(Look(system).size()), 60, 1) << step;
    }
}

TEST_F(ParticlesTest, ShareOnePool) {
    pool.free = 50;
    ParticleEffect effect;
    // The first system takes 40 of the 50 free places, so the second gets only 10 of its 40.
    effect.bursts = {{0, {40, 40}}};
    ParticleSystem second(pool, effect);
    {
        ParticleSystem first(pool, effect);
        for (ParticleSystem* system : {&first, &second}) {
            system->Play();
            system->Advance(0.1f, source);
        }
        EXPECT_EQ(Look(first).size(), 40u);
        EXPECT_EQ(Look(second).size(), 10u);
    }
    // Ending the first system gave its 40 places back, while the second still holds 10.
    EXPECT_EQ(pool.free, 40);
}

}  // namespace particles_test
