#include "engine/task/workers.h"

#include <gmock/gmock.h>

#include <atomic>
#include <optional>
#include <stdexcept>
#include <string>

#include "engine/base/log.h"

namespace {

using testing::ElementsAre;

struct WorkersTest : testing::Test {
    void RunFrame(double seconds = 0) {
        time.Advance(seconds);
        mainThread->RunQueued();
    }
    void Finish(const Task<>& task) {
        while (!task.Done()) {
            std::this_thread::yield();
            RunFrame();
        }
    }

    ManualTime time;
    std::optional<MainThread> mainThread{std::in_place, time};
    std::optional<Workers> workers{std::in_place, *mainThread};
};

TEST_F(WorkersTest, WorkRunsElsewhereAndItsAnswerComesBackToTheMainThread) {
    const auto mainId = std::this_thread::get_id();
    const auto useWorkers = [](Workers& crew, std::thread::id main) -> Task<> {
        int sum = 0;
        for (int round = 0; round < 1000; ++round) {
            std::thread::id worker;
            sum += co_await crew.Run([round, &worker] {
                worker = std::this_thread::get_id();
                return round;
            });
            EXPECT_NE(worker, main);
            EXPECT_EQ(std::this_thread::get_id(), main);
        }
        EXPECT_EQ(sum, 499500);
        try {
            co_await crew.RunLong([]() { throw std::runtime_error("no paper"); });
            ADD_FAILURE();
        } catch (const std::runtime_error& error) {
            EXPECT_STREQ(error.what(), "no paper");
        }
    };
    std::vector<Task<>> tasks;
    for (int i = 0; i < 10; ++i) tasks.push_back(useWorkers(*workers, mainId));
    for (const Task<>& task : tasks) Finish(task);
}

TEST_F(WorkersTest, PostedActionsRunInTheNextFrameInTheirOrder) {
    std::vector<int> order;
    std::thread([&] {
        for (int i = 0; i < 100; ++i) mainThread->Post([&order, i] { order.push_back(i); });
    }).join();
    mainThread->Post([&] { mainThread->Post([&] { order.push_back(-1); }); });
    RunFrame();
    EXPECT_EQ(order.size(), 100u);
    EXPECT_TRUE(std::is_sorted(order.begin(), order.end()));
    RunFrame();
    EXPECT_EQ(order.back(), -1);
}

TEST_F(WorkersTest, WorkIsFinishedAtTheEndAndNobodyGoesOn) {
    std::atomic<int> saved = 0;
    int applied = 0;
    const auto save = [](Workers& crew, std::atomic<int>& count, int& result) -> Task<> {
        co_await crew.RunLong([&count] { ++count; });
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

}  // namespace
