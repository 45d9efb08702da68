/*
 * Checks two things that last for a limited time in a scene: arrows made of debug lines, and an
 * audio listener whose object is destroyed by a timer. The fixture moves the time by hand with
 * Frame. LineEnds sends ON_DRAW itself and reads the vertices, so looking at the lines takes no
 * frame.
 */
#include <gmock/gmock.h>

#include "engine/app/app.h"
#include "engine/app/debug_lines.h"
#include "engine/draw/batch_list.h"
#include "engine/files/temporary_folder.h"
#include "engine/object/auto_destroy.h"
#include "engine/object/scenes.h"
#include "engine/sound/audio_listener_util.h"

namespace scene_utilities_test {

class SceneUtilities : public testing::Test {
protected:
    SceneUtilities() { Frame(0); }

    void Frame(double seconds) {
        time.Advance(seconds);
        app.RunFrame();
    }

    // Both ends of each visible line.
    std::vector<Vector3> LineEnds() {
        DrawList list;
        root.GetScope().Need<EventBus>().Dispatch<ON_DRAW>(list);
        BatchList batches;
        batches.Build(list, Pass::Transparent, Matrix4::Orthographic(99, 99, -99, 99));
        std::vector<Vector3> ends;
        for (const Batch& batch : batches.Batches()) {
            const std::vector<Vertex>& vertices = batch.mesh->Data().vertices;
            // Each end of a line has two vertices, so every second one is enough: an arrow of
            // three lines gives six ends.
            for (size_t i = 0; i < vertices.size(); i += 2) ends.push_back(vertices[i].position);
        }
        return ends;
    }

    Screen screen{64, 64};
    ManualTime time;
    TemporaryFolder persistent;
    App app{{"", persistent.Path()}, screen, time};
    Object& root = app.Need<Scenes>().Root();
};

TEST_F(SceneUtilities, AnArrowPointsAndGoes) {
    Miscs::DrawArrow(root.GetScope(), {1, 0, 0}, {4, 0, 0}, 2, 30);
    const std::vector<Vector3> ends = LineEnds();
    ASSERT_EQ(ends.size(), 6u);
    // The second vector is a direction, so the tip is at 1 + 4 = 5. The head's strokes are 2 long
    // at 30 degrees: they reach back by 2 cos 30° = √3 and sideways by 2 sin 30° = 1.
    EXPECT_EQ(ends[1], (Vector3{5, 0, 0}));
    EXPECT_LT(Distance(ends[3], Vector3{5 - std::sqrt(3.0f), 0, 1}), 1e-4f);
    EXPECT_LT(Distance(ends[5], Vector3{5 - std::sqrt(3.0f), 0, -1}), 1e-4f);

    Miscs::DrawArrow(root.GetScope(), {}, {0, 1, 0}, Color(), 1, 20);
    EXPECT_EQ(LineEnds().size(), 12u);
    Frame(0.3);
    EXPECT_EQ(LineEnds().size(), 6u) << "the one of a colour stays for its frame";
    Frame(0.3);
    EXPECT_THAT(LineEnds(), testing::IsEmpty());
}

TEST_F(SceneUtilities, TheLastListenerListensUntilItsTimeIsUp) {
    const Ref<Object> first = root.AddChild("first"), last = root.AddChild("last");
    first->Add<AudioListenerUtil>();
    last->Add<AudioListenerUtil>();
    auto end = std::make_unique<AutoDestroy>();
    end->Time = 0.5f;
    last->Add(std::move(end));

    const AudioListener& ears = app.Need<AudioListener>();
    Frame(0);
    Frame(0.3);
    EXPECT_EQ(ears.listener->name, "last");
    Frame(0.3);
    // The timer of 0.5 s has run out after 0.6 s. The first listener is still there but does not
    // take over.
    EXPECT_FALSE(ears.listener);
}

}  // namespace scene_utilities_test
