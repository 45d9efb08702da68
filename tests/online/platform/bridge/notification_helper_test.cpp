/*
 * Lets NotificationHelper work against a phone that only keeps records in memory. The fixture puts
 * that phone into a Scope as its Device, and the helper taken from the same Scope schedules and
 * cancels on it. A test then reads which minutes are left under which id, or changes the phone's
 * permission to play the user's part.
 */
#include "online/platform/bridge/notification_helper.h"

#include <gmock/gmock.h>

#include <set>

#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "engine/files/folders.h"
#include "engine/task/main_thread.h"
#include "online/platform/bridge/native_bridge.h"
#include "online/scripted_bridge.h"
#include "sim/data/localization.h"
#include "sim/data/tables/configurator.h"
#include "support/expected_log.h"

namespace notification_helper_test {

using testing::ElementsAre;
using testing::Pair;

struct Phone : Device {
    void ScheduleNotification(const Notification& notification) override {
        // A reminder with the same id replaces the earlier one, and cancelling erases it, so this
        // map holds what is still pending.
        minutes[notification.id] = notification.minutesFromNow;
        // Title and text go in as two separate strings. Repeats merge and cancelling removes
        // nothing, so the set is every wording ever shown.
        texts.insert({notification.title, notification.text});
    }
    void CancelNotification(int id) override { minutes.erase(id); }
    NotificationPermission PermissionToNotify() const override { return permission; }
    void RequestPermissionToNotify() override { permission = NotificationPermission::RequestPending; }
    // Ignores the name asked for: one registered channel of any name is enough.
    bool HasNotificationChannel(const std::string&) const override { return !channels.empty(); }
    void RegisterNotificationChannel(const NotificationChannel& channel) override { channels.push_back(channel.id); }

    std::map<int, int> minutes;
    std::set<std::string> texts;
    std::vector<std::string> channels;
    NotificationPermission permission = NotificationPermission::Allowed;
};

struct PhoneSystem : ScriptedBridge {
    bool IsAndroid() const override { return isAndroid; }
    bool isAndroid = true;
};

class Reminders : public testing::Test {
protected:
    Reminders() {
        app.Make<MainThread>(time);
        app.Make<NativeBridge>(app, system);
        app.Lend<Device>(phone);
        app.Make<Configurator>().Load(PackedDataFolder() / "Common.json");
        app.Make<Localization>().LoadPacked(PackedDataFolder());
    }

    // The scope is declared last and so destroyed first, while the clock and the phone it was
    // given still exist.
    ManualTime time;
    Phone phone;
    const std::shared_ptr<PhoneSystem> system = std::make_shared<PhoneSystem>();
    Scope app;
};

TEST_F(Reminders, AreDueInWholeMinutesAndNotForABoxThatIsNearlyReady) {
    auto& reminders = app.Get<NotificationHelper>();
    // Seconds are rounded up: 50 gives 1 minute, 3601 gives 61. The 49 seconds for box 1 are too
    // few, and they also cancel the 10 minutes scheduled under 1002 just before, so that id is
    // missing below.
    reminders.GenerateOpenboxNotification(0, 50);
    reminders.GenerateOpenboxNotification(1, 600);
    reminders.GenerateOpenboxNotification(1, 49);
    reminders.GenerateOpenboxNotification(2, 3601);
    reminders.GenerateDivisionChangedNotification(10);
    EXPECT_THAT(phone.minutes, ElementsAre(Pair(1001, 1), Pair(1003, 61), Pair(2001, 1)));
    EXPECT_THAT(phone.channels, ElementsAre("Ardentide"));
}

TEST_F(Reminders, OfTheDivisionAreOnlyForAndroid) {
    system->isAndroid = false;
    app.Get<NotificationHelper>().GenerateDivisionChangedNotification(60);
    EXPECT_TRUE(phone.minutes.empty());
}

TEST_F(Reminders, HaveAllTheirTextsInBothLanguages) {
    for (const std::string_view language : {Localization::English, Localization::Chinese}) {
        app.Need<Localization>().SetLanguage(language);
        for (int draw = 0; draw < 200; ++draw) {
            app.Get<NotificationHelper>().GenerateOpenboxNotification(0, 60);
            app.Get<NotificationHelper>().GenerateDivisionChangedNotification(60);
        }
    }
    // Two languages, two kinds of reminder, and one title with three texts for each make 16
    // strings. A text is drawn at each call, hence the many draws. A string that begins with a
    // brace would be an unfilled or unknown entry.
    EXPECT_EQ(phone.texts.size(), 2 * 2 * (1 + 3));
    EXPECT_THAT(phone.texts, Each(Not(testing::StartsWith("{"))));
}

TEST_F(Reminders, AskForPermissionWithoutWaitingForIt) {
    const ExpectedLog answer("request.Status:Denied");
    phone.permission = NotificationPermission::NotRequested;
    app.Get<NotificationHelper>().GenerateDivisionChangedNotification(60);
    // The reminder is scheduled at once, although the user has not answered yet.
    EXPECT_EQ(phone.minutes.size(), 1);
    app.Need<MainThread>().RunQueued();
    // The answer comes between two runs of the queue, so the helper must look again in a later run
    // to log it.
    phone.permission = NotificationPermission::Denied;
    app.Need<MainThread>().RunQueued();
}

}  // namespace notification_helper_test
