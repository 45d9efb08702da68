#include "online/player/calls/interval_execute_task.h"

#include <gmock/gmock.h>

#include "online/online_app.h"

namespace interval_execute_task_test {

TEST(IntervalExecuteTaskTest, CanBeStoppedAndStartedAnewByItsOwnCall) {
    for (const auto& [secondCall, times] : {std::pair(&IntervalExecuteTask::ResetTime, std::vector<double>{1, 2, 6}),
                                            {&IntervalExecuteTask::Stop, {1, 2}},
                                            {&IntervalExecuteTask::Start, {1, 2, 3, 4, 6}}}) {
        OnlineApp app;
        std::vector<double> calls;
        IntervalExecuteTask task(app, {1, 2, 4}, [&, act = secondCall] {
            calls.push_back(app.time.Seconds());
            if (calls.size() == 2) (task.*act)();
        });
        task.Start();
        for (int second = 0; second < 10; ++second) {
            app.time.Advance(1);
            app.Need<MainThread>().RunQueued();
        }
        EXPECT_EQ(calls, times);
    }
}

}  // namespace interval_execute_task_test
