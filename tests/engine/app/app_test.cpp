/*
 * Pins down the order of the stages in one RunFrame, how the frame clock behaves in the
 * background, and when a return to the game is announced. For the order, a callback in each tested
 * stage writes a word to one shared Journal, and the finished list is compared. The other tests
 * set the input flags frame by frame and read the clock or count the events.
 */
#include "engine/app/app.h"
#include "engine/files/temporary_folder.h"

#include <gmock/gmock.h>

#include "engine/app/played_app.h"
#include "engine/app/scene_world.h"
#include "engine/motion/tweens.h"
#include "engine/object/scenes.h"
#include "engine/routine/routines.h"
#include "engine/task/main_thread.h"

using testing::ElementsAre;

namespace app_test {

using Journal = std::vector<std::string>;

class JournalSystem : public System {
public:
    explicit JournalSystem(Journal& journal) : _journal(journal) {}

private:
    void Updated() override { _journal.push_back("system"); }
    Journal& _journal;
};

// Destroys its own object in the late stage, so a single frame takes it through its whole life,
// and "destroyed" must come before "drawn".
class Step : public Component {
    void Started() override { Note("started"); }
    void Updated() override { Note("updated"); }
    void LateUpdated() override {
        Note("late");
        GetObject().Destroy();
    }
    void Destroyed() override { Note("destroyed"); }
    // Reaches the Journal that the test made in the app's scope through the object's own scope, so
    // app.Make must run before this component does.
    void Note(const char* step) { GetScope().Need<Journal>().push_back(step); }
};

Routine NoteRoutine(Journal& journal) {
    // Suspends first, so that the note falls in the frame's routine stage and not at Start.
    co_await NextFrame();
    journal.push_back("routine");
}

TEST(App, AFrameHasItsOrder) {
    Screen screen(100, 100);
    ManualTime time;
    const TemporaryFolder persistent;
    App app({"", persistent.Path()}, screen, time);
    Journal& journal = app.Make<Journal>();
    Owner owner;
    // The inner lambda copies step, because it runs long after this call and its parameter are
    // gone.
    const auto note = [&](const char* step) { return [&journal, step] { journal.push_back(step); }; };

    Object& root = app.Need<Scenes>().Root();
    Scope& scene = root.GetScope();
    scene.Get<SceneWorld>().systems.Add<JournalSystem>(journal);
    scene.Get<SceneWorld>().endSyncPoint.AddSyncPointWork({note("sync point")}, scene.Get<SceneWorld>().systems);
    scene.Get<EventBus>().Listen<ON_DRAW>(owner, [&](DrawList&) { journal.push_back("drawn"); });
    app.Need<EventBus>().Listen<ON_INPUT>(owner, [&](const Input&) { journal.push_back("input"); });
    app.Need<EventBus>().Listen<ON_FRAME_DRAWN>(owner, note("frame drawn"));
    app.Need<MainThread>().Post(note("queued"));
    app.Need<Routines>().Start(owner, NoteRoutine(journal));
    app.Need<Tweens>().After(owner, 0, note("tween"));
    root.AddChild("step")->Add<Step>();

    time.Advance(0.1);
    app.RunFrame();
    // The callbacks were registered in another order, the system first and the queued work later,
    // so this order comes from the frame itself.
    EXPECT_THAT(journal, ElementsAre("queued", "input", "started", "updated", "routine", "tween", "system",
                                     "sync point", "late", "destroyed", "drawn", "frame drawn"));
}

TEST(App, InTheBackgroundTimeStandsStillAndNothingIsDrawn) {
    struct Phone : Screen {
        using Screen::Screen;
        void Read(Input& input) override { input.inBackground = inBackground; }
        void Show() override { ends.push_back("shown"); }
        void Rest() override { ends.push_back("rested"); }
        bool inBackground = false;
        Journal ends;
    } screen(100, 100);
    ManualTime time;
    const TemporaryFolder persistent;
    App app({"", persistent.Path()}, screen, time);
    const auto frame = [&](bool inBackground) {
        screen.inBackground = inBackground;
        time.Advance(1);
        app.RunFrame();
        return app.Need<FrameClock>().Time();
    };
    EXPECT_EQ(frame(false), 1);
    // The test leaves open what the first frame away reads, but the clock must hold that value.
    // The frame of the return still shows it, so the time away is not made up; the frame after
    // that adds its 1 s again.
    const double away = frame(true);
    EXPECT_EQ(frame(true), away);
    EXPECT_EQ(frame(false), away);
    EXPECT_EQ(frame(false), away + 1);
    EXPECT_THAT(screen.ends, ElementsAre("shown", "rested", "rested", "shown", "shown"));
}

TEST(App, TellsWhenThePlayerComesBackFromAnotherWindow) {
    PlayedApp played;
    int comebacks = 0;
    played.app.Need<EventBus>().Listen<ON_FOCUS_REGAINED>(played.app, [&] { ++comebacks; });
    const auto frame = [&](bool hasFocus, bool inBackground) {
        played.Frame([&](Input& input) { input.hasFocus = hasFocus, input.inBackground = inBackground; });
        return comebacks;
    };
    EXPECT_EQ(frame(true, false), 0);
    EXPECT_EQ(frame(false, false), 0);
    EXPECT_EQ(frame(true, false), 1) << "from a browser beside it";
    // hasFocus stays true here, so the event of the next frame can only come from inBackground
    // going back to false.
    EXPECT_EQ(frame(true, true), 1);
    EXPECT_EQ(frame(true, false), 2) << "after it was minimised";
    EXPECT_EQ(frame(true, false), 2);
}

}  // namespace app_test
