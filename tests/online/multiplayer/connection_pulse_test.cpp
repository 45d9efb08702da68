#include "online/multiplayer/connection_pulse.h"

#include <gmock/gmock.h>

namespace connection_pulse_test {

using Step = ConnectionPulse::Step;

TEST(ConnectionPulse, AveragesAboutTheLastFiveEchoes) {
    ConnectionPulse pulse(0);
    EXPECT_EQ(pulse.AverageRoundTrip(), -1);
    std::vector<int> averages;
    for (const int sample : {10, 20, 30, 40, 50, 60, 70}) {
        EXPECT_EQ(pulse.TakeEcho(1000, 1000 + sample), sample == 10);
        averages.push_back(pulse.AverageRoundTrip());
    }
    EXPECT_THAT(averages, testing::ElementsAre(10, 15, 20, 25, 30, 35, 41));
}

TEST(ConnectionPulse, GivesUpOnlyAfterALongSilence) {
    ConnectionPulse pulse(0);
    EXPECT_EQ(pulse.Next(0), Step::Beat);
    EXPECT_EQ(pulse.Next(999), Step::Wait);
    EXPECT_EQ(pulse.Next(1000), Step::Beat);
    EXPECT_EQ(pulse.Next(3000), Step::NobodyAnswers);

    for (const auto& [gap, step] : {std::pair(2000, Step::Beat), {2001, Step::ServerIsLost}}) {
        ConnectionPulse alive(0);
        alive.TakeEcho(0, 5000);
        EXPECT_EQ(alive.Next(5000 + gap), step) << gap;
    }
}

}  // namespace connection_pulse_test
