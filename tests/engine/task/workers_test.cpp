#include "engine/task/workers.h"

#include <gmock/gmock.h>

#include <atomic>
#include <optional>
#include <stdexcept>
#include <string>

namespace workers_test {

struct WorkersTest : testing::Test {
    void Finish(const Task<>& task) {
        while (!task.Done()) mainThread->RunQueued();
    }

    ManualTime time;
    std::optional<MainThread> mainThread{std::in_place, time};
    std::optional<Workers> workers{std::in_place, *mainThread};
};

TEST_F(WorkersTest, WorkRunsElsewhereAndItsAnswerComesBackToTheMainThread) {
    const auto useWorkers = [](Workers& crew) -> Task<> {
        const auto main = std::this_thread::get_id();
        std::string text;
        for (int round = 0; round < 300; ++round) {
            const auto work = [](std::string soFar, int number) { return soFar + std::to_string(number % 10); };
            text = co_await crew.Run(work, text, round);
            EXPECT_NE(co_await crew.RunLong(std::this_thread::get_id), main);
            EXPECT_EQ(std::this_thread::get_id(), main);
        }
        EXPECT_EQ(text.size(), 300u);
        EXPECT_TRUE(text.ends_with("0123456789"));
    };
    std::vector<Task<>> tasks;
    for (int i = 0; i < 10; ++i) tasks.push_back(useWorkers(*workers));
    for (const Task<>& task : tasks) Finish(task);
}

TEST_F(WorkersTest, ErrorsOfWorkReachWhoAwaitsIt) {
    const Task<> task = workers->Run([] { throw std::runtime_error("no paper"); });
    Finish(task);
    EXPECT_THROW(task.Answer(), std::runtime_error);
}

TEST_F(WorkersTest, PostedActionsRunInTheNextFrameInTheirOrder) {
    std::vector<int> order;
    std::thread([&] {
        for (int i = 0; i < 100; ++i) mainThread->Post([&order, i] { order.push_back(i); });
    }).join();
    mainThread->Post([&] { mainThread->Post([&] { order.push_back(-1); }); });
    mainThread->RunQueued();
    EXPECT_EQ(order.size(), 100u);
    EXPECT_TRUE(std::is_sorted(order.begin(), order.end()));
    mainThread->RunQueued();
    EXPECT_EQ(order.back(), -1);
}

TEST_F(WorkersTest, WorkIsFinishedAtTheEndAndNobodyGoesOn) {
    std::atomic<int> saved = 0;
    int applied = 0;
    const auto save = [](Workers& crew, std::atomic<int>& count, int& result) -> Task<> {
        co_await crew.RunLong([](std::atomic<int>* number) { ++*number; }, &count);
        ++result;
    };
    for (int i = 0; i < 100; ++i) save(*workers, saved, applied);
    const Task<> delay = mainThread->Delay(5);
    workers.reset();
    EXPECT_EQ(saved, 100);
    mainThread.reset();
    EXPECT_EQ(applied, 0);
    EXPECT_FALSE(delay.Done());
}

}  // namespace workers_test
