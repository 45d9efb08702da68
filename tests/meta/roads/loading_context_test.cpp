#include "meta/roads/loading_context.h"

#include <gmock/gmock.h>

#include "engine/app/played_app.h"
#include "engine/task/main_thread.h"

namespace loading_context_test {

struct Steps : testing::Test {
    static Task<> Wait(MainThread& mainThread, std::vector<int>& done, int step) {
        co_await mainThread.Delay(1);
        done.push_back(step);
    }

    PlayedApp game;
    std::vector<int> done;
};

TEST_F(Steps, FollowOneAnotherAndCountByWeight) {
    auto& mainThread = game.app.Need<MainThread>();
    LoadingContext context({{"light", 1, [&] { return Wait(mainThread, done, 0); }},
                            {"heavy", 3, [&] { return Wait(mainThread, done, 1); }}});
    context.Start();
    EXPECT_EQ(context.LoadingPercent(), 0);
    while (done.empty()) game.Frame();
    EXPECT_THAT(done, testing::ElementsAre(0));
    EXPECT_EQ(context.LoadingPercent(), 0.25f);
    EXPECT_FALSE(context.IsDone());
    while (!context.IsDone()) game.Frame();
    EXPECT_THAT(done, testing::ElementsAre(0, 1));
}

}  // namespace loading_context_test
