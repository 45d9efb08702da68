/*
 * Checks the timers of the match on the match's own clock and on real time, the single timer that
 * a caller may hold, and actions put off until a tick. The tests let time pass while the clock is
 * frozen, call Thaw, and compare what ran before and after.
 */
#include "view/ui/framework/timers/match_timers.h"

#include "support/expected_log.h"
#include "view/scenes/match_runner.h"
#include "view/ui/framework/screens/screens_fixture.h"

namespace match_timers_test {

using testing::ElementsAre;

// The clock of the match starts when the player begins to repair the town's hall.
struct MatchTimersTest : MatchScreensFixture {
    // Releases the clock directly, so that a test needs no building work to start it.
    void Thaw() { Scene().Need<HostedMatch>().match.Need<GameTimer>().SetTimeFreeze(false); }

    MatchTimers& timers = Scene().Need<MatchTimers>();
};

TEST_F(MatchTimersTest, CountTheirRunsOnTheirOwnClocks) {
    int thrice = 0, once = 0, delayed = 0, removed = 0, real = 0;
    // Without a callback no timer is made, and -1 stands in for its id.
    EXPECT_EQ(timers.StartTimer(Fix::One, nullptr), -1);
    timers.StartTimer(
        Fix(0.25), [&] { ++thrice; }, 3);
    // A count of 0 still means one run.
    timers.StartTimer(
        Fix(0.25), [&] { ++once; }, 0);
    timers.DelayCall(Fix(1.5), [&] { ++delayed; });
    timers.RemoveTimerById(timers.StartTimer(Fix(0.25), [&] { ++removed; }));
    // The last argument puts this timer on real time, so it runs at 0.45 and 0.9 seconds although
    // the match is frozen.
    const int ticking = timers.StartTimer(
        Fix(0.45), [&] { ++real; }, true);
    Wait(1.2);
    EXPECT_EQ(thrice + once + delayed, 0);
    EXPECT_EQ(real, 2);

    timers.RemoveTimerById(ticking);
    Thaw();
    Wait(1.2);
    // The 1.2 seconds spent frozen do not count towards the delay of 1.5.
    EXPECT_EQ(delayed, 0);
    Wait(3);
    EXPECT_THAT((std::vector{thrice, once, delayed, removed, real}), ElementsAre(3, 1, 1, 0, 2));
}

TEST_F(MatchTimersTest, ACallerHasOneTimerWhichEndsWithIt) {
    Thaw();
    Owner caller;
    int first = 0, second = 0;
    timers.StartTimer(
        caller, Fix(0.45), [&] { ++first; }, false);
    // The caller already has a timer, so this one is not started and the first keeps running, at
    // 0.45 and 0.9 seconds.
    timers.StartTimer(caller, Fix(0.1), [&] { ++second; });
    Wait(1.2);
    EXPECT_GT(timers.GetTimerStartTimeByMono(caller), Fix(0.9));
    timers.RemoveTimerByCaller(caller);
    EXPECT_EQ(timers.GetTimerStartTimeByMono(caller), Fix::Zero);
    timers.StartTimer(caller, Fix(0.1), [&] { ++second; });
    // The caller ends before the new timer's 0.1 seconds are over, so it never runs.
    caller.EndOwned();
    Wait(1);
    EXPECT_EQ(first, 2);
    EXPECT_EQ(second, 0);
}

TEST_F(MatchTimersTest, DelayedActionsWaitForATickThatAdvances) {
    const ExpectedLog failure("broken action");
    std::vector<int> order;
    timers.RegisterDelayAction(app, [&] { order.push_back(1); });
    // This owner is a temporary that is gone at the end of the statement, and its action goes with
    // it.
    timers.RegisterDelayAction(Owner(), [&] { order.push_back(-1); });
    // The exception is logged and must not keep the later actions from running.
    timers.RegisterDelayAction(app, [] { throw std::runtime_error("broken action"); });
    // An action registered from within an action comes after those already waiting, hence 3 after
    // 2.
    timers.RegisterDelayAction(app, [&] { timers.RegisterDelayAction(app, [&] { order.push_back(3); }); });
    timers.RegisterDelayAction(app, [&] { order.push_back(2); });
    Wait(0.5);
    EXPECT_THAT(order, testing::IsEmpty());
    Thaw();
    Wait(0.5);
    EXPECT_THAT(order, ElementsAre(1, 2, 3));
}

}  // namespace match_timers_test
