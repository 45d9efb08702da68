#include "sim/core/game_timer.h"

#include <gmock/gmock.h>

#include "sim/core/fixed_coroutine.h"
#include "sim/match/test_match.h"
#include "support/expected_log.h"

namespace game_timer_test {

using testing::ElementsAre;

class GameTimerTest : public testing::Test {
protected:
    GameTimerTest() { match.Start(); }

    // Runs some ticks, and returns the numbers of those in which `happened` grew.
    std::vector<int> TicksOf(const int& happened, int ticks) {
        std::vector<int> numbers;
        for (int tick = 1; tick <= ticks; ++tick) {
            const int before = happened;
            match.Run(1);
            if (happened > before) numbers.push_back(tick);
        }
        return numbers;
    }

    TestMatch match;
    GameTimer& timer = match.Need<GameTimer>();
    Owner owner;
    int count = 0;
};

TEST_F(GameTimerTest, WholeSecondsFallOneTickLate) {
    timer.StartTimer(owner, 20, [this] { ++count; });
    EXPECT_THAT(TicksOf(count, 450), ElementsAre(201, 402));
}

TEST_F(GameTimerTest, AnOwnerHasOneTimerAndManyDelays) {
    int ignored = 0, delayed = 0;
    timer.StartTimer(owner, Fix(0.15), [this] { ++count; });
    timer.StartTimer(owner, Fix(0.05), [&] { ++ignored; });
    for (int call = 0; call < 3; ++call) timer.DelayCall(owner, Fix(0.25), [&] { ++delayed; });
    match.Run(10);
    EXPECT_EQ(count, 5);
    EXPECT_EQ(ignored, 0);
    EXPECT_EQ(delayed, 3);

    timer.StopTimer(owner);
    match.Run(10);
    EXPECT_EQ(count, 5);
    timer.StartTimer(owner, Fix(0.05), [this] { ++count; });
    timer.DelayCall(owner, Fix(0.05), [&] { ++delayed; });
    owner.EndOwned();
    match.Run(10);
    EXPECT_EQ(count, 5);
    EXPECT_EQ(delayed, 3);
}

TEST_F(GameTimerTest, ATimerMayStartAndStopOthers) {
    const ExpectedLog log("GameTimer failed: and fail");
    std::vector<Owner> others(100);
    timer.StartTimer(owner, Fix(0.05), [&] {
        timer.StopTimer(owner);
        for (Owner& other : others) timer.StartTimer(other, Fix(0.05), [this] { ++count; });
        throw std::runtime_error("and fail");
    });
    match.Run(2);
    EXPECT_EQ(count, 100);
}

TEST_F(GameTimerTest, PauseIsCountedAndSlowsDown) {
    const auto step = [this] { return timer.NextStep().Raw(); };
    timer.SetTimeScale(2);
    EXPECT_EQ(step(), 2 * 429496729);
    timer.UnlockPause();  // Not locked yet: this must not spoil the next lock.
    timer.LockPause(true);
    EXPECT_EQ(step(), (Fix::PointOne * Fix(0.3)).Raw());
    timer.LockPause();
    timer.UnlockPause();
    EXPECT_TRUE(timer.IsPause());
    timer.UnlockPause();
    EXPECT_EQ(step(), 2 * 429496729);

    timer.LockPause();
    timer.Pause();
    timer.Resume();
    EXPECT_TRUE(timer.IsPause());
    timer.Pause();
    timer.UnlockPause();
    EXPECT_EQ(step(), (Fix::PointOne * Fix(0.1)).Raw());
    timer.Resume();
    EXPECT_FALSE(timer.IsPause());

    timer.SetTimeFreeze(true);
    EXPECT_EQ(step(), 0);
}

// Real time takes coins from an endless level. Its first page and the settings can stay open over night.
TEST_F(GameTimerTest, RealTimeStandsStillWhileTheMatchIsFrozenOrHeld) {
    timer.SetTimeFreeze(true);
    match.Update(8 * 3600);
    timer.SetTimeFreeze(false);
    timer.SetHeld(this, true);
    match.Update(8 * 3600);
    EXPECT_EQ(timer.GetCurrentRealTime(), 0);
    timer.SetHeld(this, false);
    match.Update(1);
    EXPECT_EQ(timer.GetCurrentRealTime(), 1);
}

TEST(GameTimer, NobodyPausesAMatchOfMany) {
    TestMatch match({.mode = GameMode::Cooperation});
    auto& timer = match.Need<GameTimer>();
    timer.LockPause();
    timer.SetTimeScale(3);
    timer.SetTimeFreeze(true);
    EXPECT_FALSE(timer.IsPause());
    EXPECT_EQ(timer.NextStep(), Fix::PointOne);
}

// A replay of a match with several players has only one viewer.
TEST(GameTimer, WhoeverSeesAMatchOfManyAgainCanPauseIt) {
    TestMatch match({.mode = GameMode::Cooperation, .isPlayBack = true});
    auto& timer = match.Need<GameTimer>();
    timer.SetTimeScale(3);
    EXPECT_EQ(timer.NextStep(), Fix::PointOne * Fix(3));
    timer.Pause();
    EXPECT_LT(timer.NextStep(), Fix::PointOne);
}

FixedCoroutine Steps(int& steps, int count) {
    for (; count > 0; --count) {
        ++steps;
        co_await NextTick();
    }
}

FixedCoroutine Outer(int& steps, int& after) {
    co_await Steps(steps, 2);
    ++after;
}

FixedCoroutine Wait(const FixedCoroutineManager& routines, Fix seconds, int& after) {
    co_await routines.WaitForSeconds(seconds);
    ++after;
}

FixedCoroutine CountWhenOpen(const FixedCoroutineManager& routines, const bool& isOpen, int& count) {
    co_await routines.WaitUntil([&] { return isOpen; });
    ++count;
    throw std::runtime_error("a failing routine ends alone");
}

TEST_F(GameTimerTest, ARoutineTakesAStepATick) {
    auto& routines = match.Need<FixedCoroutineManager>();
    int after = 0;
    routines.StartCoroutine(Outer(count, after));
    EXPECT_EQ(count, 0);
    EXPECT_THAT(TicksOf(count, 5), ElementsAre(1, 2));  // The inner routine starts in the same tick.
    EXPECT_EQ(after, 1);

    routines.StartCoroutine(Wait(routines, 1, after));
    EXPECT_THAT(TicksOf(after, 15), ElementsAre(12));  // Waits until tick 11, and continues in the next.
    timer.SetTimeScale(2);
    routines.StartCoroutine(Wait(routines, 1, after));
    EXPECT_THAT(TicksOf(after, 15), ElementsAre(7));
}

TEST_F(GameTimerTest, RoutinesRunWhileTheMatchIsFrozen) {
    const ExpectedLog log("a failing routine ends alone");
    bool open = false;
    auto& routines = match.Need<FixedCoroutineManager>();
    routines.StartCoroutine(CountWhenOpen(routines, open, count));
    routines.StartCoroutine(Steps(count, 100));
    timer.SetTimeFreeze(true);
    match.Run(5);
    EXPECT_EQ(count, 5);
    open = true;
    match.Run(5);
    EXPECT_EQ(count, 11);
    EXPECT_EQ(timer.CurrentTime(), Fix::Zero);
}

}  // namespace game_timer_test
