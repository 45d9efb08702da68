/*
 * Checks that notifications appear when due, and that destroying the timer drops the pending ones.
 */
#include "engine/device/reminder_timer.h"

#include <gmock/gmock.h>

#include <semaphore>
#include <string>

namespace reminder_timer_test {

TEST(ReminderTimer, ShowsWhatIsDueAndEndsWithoutWaitingForTheRest) {
    std::string shown;
    std::counting_semaphore<> showings(0);
    {
        ReminderTimer timer([&](const Notification& notification) {
            shown += notification.text;
            showings.release();
        });
        timer.Schedule({1, 600, "", "replaced "});
        timer.Schedule({2, 60, "", "later "});
        // Id 1 again, so this replaces the entry due in 600 seconds. The semaphore makes the test
        // wait for each showing.
        timer.Schedule({1, 0, "", "first "});
        showings.acquire();
        timer.Schedule({3, 0, "", "second"});
        showings.acquire();
    }
    EXPECT_EQ(shown, "first second");
}

}  // namespace reminder_timer_test
