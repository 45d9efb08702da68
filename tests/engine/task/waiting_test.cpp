#include "engine/task/waiting.h"

#include <gmock/gmock.h>

namespace waiting_test {

using testing::ElementsAre;

struct WaitingTest : testing::Test {
    void RunFrameAfter(double seconds) {
        time.Advance(seconds);
        mainThread.RunQueued();
    }
    Task<int> AnswerAfter(double seconds, int answer) {
        co_await mainThread.Delay(seconds);
        if (answer < 0) throw std::runtime_error("refused");
        co_return answer;
    }
    ManualTime time;
    MainThread mainThread{time};
};

TEST_F(WaitingTest, DelaysEndInTheOrderInWhichTheyAreDue) {
    std::vector<int> order;
    const auto note = [](Task<> delay, std::vector<int>& list, int number) -> Task<> {
        co_await delay;
        list.push_back(number);
    };
    note(mainThread.Delay(2), order, 2);
    note(mainThread.Delay(1), order, 1);
    note(mainThread.Delay(0), order, 0);
    EXPECT_THAT(order, ElementsAre());
    RunFrameAfter(0);
    EXPECT_THAT(order, ElementsAre(0));
    RunFrameAfter(5);
    EXPECT_THAT(order, ElementsAre(0, 1, 2));
}

TEST_F(WaitingTest, TimeOutGivesUpTheWaitAndNotTheWork) {
    const Task<int> slow = AnswerAfter(3, 6);
    const Task<int> inTime = TimeOut(mainThread, 2, AnswerAfter(1, 5)), late = TimeOut(mainThread, 2, slow);
    RunFrameAfter(2.5);
    EXPECT_EQ(inTime.Answer(), 5);
    EXPECT_THROW(late.Answer(), TimeOutError);
    RunFrameAfter(1);
    EXPECT_EQ(slow.Answer(), 6);
}

TEST_F(WaitingTest, AllOfWaitsForTheLastAndPassesAnErrorOn) {
    const auto answers = AllOf(std::vector{AnswerAfter(2, 1), AnswerAfter(1, 2)});
    const auto failed = AllOf(std::vector{AnswerAfter(2, 1), AnswerAfter(1, -1)});
    RunFrameAfter(1);
    EXPECT_FALSE(answers.Done());
    RunFrameAfter(1);
    EXPECT_THAT(answers.Answer(), ElementsAre(1, 2));
    EXPECT_THROW(failed.Answer(), std::runtime_error);
}

TEST_F(WaitingTest, RetriesAfterAPauseUntilItWorksOrTheOwnerEnds) {
    const struct {
        int failures;
        bool ownerEnds;
        int started;
        bool succeeds;
    } cases[] = {{0, false, 1, true}, {2, false, 3, true}, {3, false, 3, false}, {2, true, 1, false}};
    for (const auto& expected : cases) {
        Owner owner;
        int started = 0;
        const auto start = [&] { return AnswerAfter(0, ++started > expected.failures ? 7 : -1); };
        const Task<int> task = Retry(owner, mainThread, 3, 1, start);
        RunFrameAfter(0);
        if (expected.ownerEnds) owner.EndOwned();
        for (int second = 0; second < 9; ++second) RunFrameAfter(1);
        EXPECT_EQ(started, expected.started);
        if (expected.succeeds) {
            EXPECT_EQ(task.Answer(), 7);
        } else {
            EXPECT_THROW(task.Answer(), std::runtime_error);
        }
    }
}

}  // namespace waiting_test
