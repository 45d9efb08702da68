/*
 * Checks coroutines that are advanced once a frame. Starting a routine runs it to its first wait,
 * and each later call of Step resumes those whose wait is over. The fixture drives time by hand,
 * and its routines append to `said`, so the order of entries shows when each piece ran and when
 * local variables were destroyed. Routines end by finishing, by failing, through their handle or
 * with their owner.
 */
#include "engine/routine/routines.h"

#include <gmock/gmock.h>

#include <optional>
#include <stdexcept>
#include <string>

#include "engine/base/scope.h"
#include "engine/time/frame_clock.h"
#include "support/expected_log.h"

namespace routines_test {

using testing::ElementsAre;

class RoutinesTest : public testing::Test {
protected:
    // The order matters: the clock reads the advanced time when the frame begins, and Step then
    // sees the new frame.
    void Frame(double seconds = 0.1) {
        time.Advance(seconds);
        clock.BeginFrame();
        routines.Step();
    }

    // Records when the local variables of a routine are destroyed.
    struct Guest {
        std::vector<std::string>& said;
        ~Guest() { said.push_back("left"); }
    };
    // Waits after each number, the last one included, so the guest leaves one frame after the
    // final number.
    Routine Count(int from, int to) {
        const Guest guest{said};
        for (int i = from; i <= to; ++i) {
            said.push_back(std::to_string(i));
            co_await NextFrame();
        }
    }

    Routine Visit() {
        co_await Wait(0.1f);
        said.push_back("scaled");
        co_await WaitUnscaled(0.5f);
        said.push_back("unscaled");
        co_await WaitUntil([this] { return open; });
        // A condition that already holds costs no frame: once `open` is set, both waits pass
        // within a single Frame.
        co_await WaitUntil([this] { return open; });
        said.push_back("open");
    }
    Routine StopMidway() {
        const Guest guest{said};
        co_await NextFrame();
        // Stopping itself does not cut the routine off here. It runs on to its next wait and is
        // destroyed there, so "never" is not reached.
        started.Stop();
        // These start while Step is running. Each says "7" at once, which the next line wipes, and
        // is not resumed before the next frame.
        for (int i = 0; i < 100; ++i) routines.Start(owner, Count(7, 7));
        said = {"last words"};
        co_await NextFrame();
        said.push_back("never");
    }
    Routine Fail(std::string why) {
        co_await NextFrame();
        throw std::runtime_error(why);
    }
    Routine Walk() {
        try {
            // The exception thrown in the awaited routine comes out of this co_await, so an
            // ordinary catch works.
            co_await Fail("rain");
        } catch (const std::runtime_error& failure) {
            said.push_back(failure.what());
        }
        // Starts in the same frame in which "rain" was caught, fails one frame later and, being
        // uncaught, ends Walk.
        co_await Fail("snow");
        said.push_back("never");
    }

    // Members are initialized in this order: the clock needs the time, and it is in the scope
    // before Routines is fetched.
    ManualTime time;
    Scope app;
    FrameClock& clock = app.Make<FrameClock>(time);
    Routines& routines = app.Get<Routines>();
    Owner owner;
    StartedRoutine started;
    bool open = false;
    std::vector<std::string> said;
};

TEST_F(RoutinesTest, RunsToItsFirstWaitAtOnceAndThenOnceAFrame) {
    clock.BeginFrame();
    const StartedRoutine counting = routines.Start(owner, Count(1, 2));
    EXPECT_THAT(said, ElementsAre("1"));
    routines.Step();  // Does nothing, because the routine started in this frame.
    EXPECT_THAT(said, ElementsAre("1"));
    Frame();
    EXPECT_THAT(said, ElementsAre("1", "2"));
    EXPECT_TRUE(counting.Running());
    Frame();
    EXPECT_THAT(said, ElementsAre("1", "2", "left"));
    EXPECT_FALSE(counting.Running());
    // Stopping a routine that has ended, or a handle that never had one, is allowed.
    counting.Stop();
    StartedRoutine().Stop();
}

TEST_F(RoutinesTest, WaitsOnBothClocksAndForConditions) {
    // At a scale of 0.1, 0.9 seconds count as 0.09, just short of the 0.1 awaited. The next 0.2
    // bring it to 0.11. The unscaled wait of 0.5 then passes with a single frame of 0.6.
    clock.SetScale(0.1f);
    routines.Start(owner, Visit());
    Frame(0.9);
    EXPECT_THAT(said, ElementsAre());
    Frame(0.2);
    EXPECT_THAT(said, ElementsAre("scaled"));
    Frame(0.6);
    Frame();
    EXPECT_THAT(said, ElementsAre("scaled", "unscaled"));
    open = true;
    Frame();
    EXPECT_THAT(said, ElementsAre("scaled", "unscaled", "open"));
}

TEST_F(RoutinesTest, StopsAndEndsWithItsOwner) {
    StartedRoutine counting = routines.Start(owner, Count(1, 9));
    // The guest leaves during Stop itself, without waiting for another frame.
    counting.Stop();
    EXPECT_THAT(said, ElementsAre("1", "left"));
    counting = routines.Start(owner, Count(5, 9));
    Frame();
    owner.EndOwned();
    Frame();
    EXPECT_FALSE(counting.Running());
    EXPECT_THAT(said, ElementsAre("1", "left", "5", "6", "left"));
}

TEST_F(RoutinesTest, MayStopItselfAndStartOthers) {
    // `started` is assigned after Start returns, so StopMidway has to wait a frame before it can
    // use its own handle.
    started = routines.Start(owner, StopMidway());
    Frame();
    EXPECT_THAT(said, ElementsAre("last words", "left"));
    Frame();
    // The two earlier entries plus one "left" from each of the 100 routines.
    EXPECT_EQ(said.size(), 102u);
}

TEST_F(RoutinesTest, FailuresReachTheRoutineThatAwaitsAndThenTheLog) {
    const ExpectedLog log("A routine failed");
    const StartedRoutine walking = routines.Start(owner, Walk());
    Frame();
    EXPECT_THAT(said, ElementsAre("rain"));
    Frame();
    EXPECT_FALSE(walking.Running());
    EXPECT_THAT(said, ElementsAre("rain"));
    // "rain" was caught and is not logged. Only the failure that left the outermost routine is.
    EXPECT_THAT(log.Lines(), ElementsAre("A routine failed: snow"));
}

}  // namespace routines_test
