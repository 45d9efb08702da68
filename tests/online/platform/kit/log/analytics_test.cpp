#include "online/platform/kit/log/analytics.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/time/wall_clock.h"
#include "online/online_app.h"

namespace analytics_test {

struct Claimed {
    int task_id = 0;
    RECORD(Claimed, task_id)
};

TEST(Analytics, FillsTwoFilesAtMost) {
    OnlineApp app;
    app.Lend<WallClock>(app.Make<ManualWallClock>());
    auto& analytics = app.Get<Analytics>();
    const auto folder = app.Need<Folders>().persistent / "Analytics";
    analytics.SetSuperProperty("user_level", 4);
    analytics.Track("claim", Claimed{7});
    analytics.Track("enter_menu");
    const std::string first = R"({"time":1700000000,"event":"claim","properties":{"user_level":4,"task_id":7}}
{"time":1700000000,"event":"enter_menu","properties":{"user_level":4}}
)";
    app.RunUntil([&] { return ReadFile(folder / "events.jsonl") == first; });

    for (int i = 0; i < 30; ++i) {
        const std::string beginning = std::to_string(i) + 'x';
        analytics.Track(beginning + std::string(100'000, 'x'));
        app.RunUntil(
            [&] { return ReadFile(folder / "events.jsonl").value_or("").find('"' + beginning) != std::string::npos; });
    }
    uintmax_t size = 0;
    for (const auto& file : std::filesystem::directory_iterator(folder)) size += file.file_size();
    EXPECT_LE(size, 2u << 20);
    EXPECT_GT(size, 1u << 20);
}

}  // namespace analytics_test
