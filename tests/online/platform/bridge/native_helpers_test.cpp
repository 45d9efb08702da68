/*
 * Checks the small helpers that reach Android through the native bridge: vibration, voice, device
 * info, date picker, permissions, country, DNS and purchase records. The scripted phone supplies
 * the answers, and TakeCalls shows which native calls a helper made and with which arguments.
 * Where Android calls back, the test takes the listener from the recorded arguments, or sends a
 * message over the bridge, and plays Android's part itself.
 */
#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/time/wall_clock.h"
#include "online/online_app.h"
#include "online/platform/bridge/alipdns_helper.h"
#include "online/platform/bridge/area_detect_util.h"
#include "online/platform/bridge/game_helpers.h"
#include "online/platform/bridge/permission_util.h"
#include "online/platform/bridge/purchase_recorder.h"
#include "online/scripted_bridge.h"
#include "support/expected_log.h"

namespace native_helpers_test {

using testing::ElementsAre;
using testing::EndsWith;
using testing::IsEmpty;

class NativeHelpers : public testing::Test {
protected:
    NativeHelpers() {
        // These lookups and constructors all yield an object named "it", which is how it appears
        // in the expected calls.
        for (const char* method :
             {"getApplicationContext", "getDefault", "getPackageManager", "getPackageInfo", "<init>"}) {
            phone->answers[method] = phone->Named("it");
        }
    }

    const std::shared_ptr<ScriptedBridge> phone = std::make_shared<ScriptedBridge>();
    ManualWallClock clock;
    OnlineApp app;
    // Needs app and phone, so it has to be declared after them.
    NativeBridge& bridge = app.Make<NativeBridge>(app, phone);
};

TEST_F(NativeHelpers, TheGamesClassesAreCalledOnceTheyAreStarted) {
    const std::string package = "com.pandrel.ardentideAndroid.";
    app.Get<VibrateHelper>().Vibrate(30);
    app.Get<VoiceHelper>().StartTalking();
    EXPECT_THAT(phone->TakeCalls(), IsEmpty());
    // Starting vibration starts the voice helper too, as the expected calls show. The APK helper
    // works without an Init.
    app.Get<VibrateHelper>().Init();
    app.Get<VibrateHelper>().Vibrate(30);
    app.Get<ApkHelper>().InstallAPK("a.apk");
    auto calls = phone->TakeCalls();
    // The context is looked up along the way; how often does not matter here.
    std::erase(calls, "activity.getApplicationContext()");
    EXPECT_THAT(calls, ElementsAre(package + "VibrateHelper.Init(it)", package + "VoiceHelper.Init(it)",
                                   package + "VibrateHelper.Vibrate(30)", package + "ApkHelper.InstallAPK(it, a.apk)"));

    phone->answers["versionCode"] = 12;
    EXPECT_EQ(app.Get<ApkHelper>().GetAppVersionCode(), 12);
    phone->answers["GetDeviceInfo"] = R"({"soc_name":"s","gpu_name":"theirs"})";
    auto& device = app.Make<DeviceHelper>(app, "ours");
    // The name given by the game wins over the one that the phone reports.
    EXPECT_EQ(device.GetDeviceInfo().gpu_name, "ours");
    // The phone can no longer answer, so the second result has to come from what was kept of the
    // first.
    phone->missing = {"GetDeviceInfo"};
    EXPECT_EQ(device.GetDeviceInfo().soc_name, "s");
}

TEST_F(NativeHelpers, SpeechArrivesAsOneText) {
    EXPECT_FALSE(app.Get<VoiceHelper>().CanHear()) << "as on a desktop, where no button offers it";
    app.Get<VoiceHelper>().Init();
    EXPECT_TRUE(app.Get<VoiceHelper>().CanHear());
    // Creates the listener, which has to exist before a message can be sent to it.
    app.Get<AndroidMessageListener>();
    const auto heard = app.Get<VoiceHelper>().OnAppendSentenceParts.Next();
    // All words of all groups are joined in order, "a" and "b" from the first and "c" from the
    // second. Fields such as sc and bg may be missing.
    bridge.Send("AndroidMessageListener", "OnTalkingResult",
                R"({"sn":1,"ls":false,"ws":[{"bg":0,"cw":[{"w":"a","sc":0.5},{"w":"b"}]},{"cw":[{"w":"c"}]}]})");
    // The text is not handed over within Send, but in a later frame.
    EXPECT_FALSE(heard.Done());
    EXPECT_EQ(app.Await(heard), "abc");
}

TEST_F(NativeHelpers, ADateIsPickedOnceWithMonthsFromZero) {
    std::vector<DateTime> picked;
    phone->answers["Theme_DeviceDefault_Light_Dialog_Alert"] = 7;
    app.Get<NativeUtil>().CallShowDatePicker([&](DateTime date) { picked.push_back(date); }, MakeDateTime(2020, 12, 5));
    // The dialog is built only when the UI thread runs this listener, so the test has to run it.
    // Android counts months from 0, which turns December, 12, into 11.
    NativeCast<NativeHandle>(phone->arguments["runOnUiThread"].at(0))->Call("run");
    EXPECT_THAT(phone->TakeCalls(),
                ElementsAre("activity.runOnUiThread(listener)",
                            "android.app.DatePickerDialog.<init>(activity, 7, listener, 2020, 11, 5)", "it.show()"));
    const auto listener = NativeCast<NativeHandle>(phone->arguments["<init>"].at(2));
    // The dialog reports twice, but only the first date counts: month 0 and day 31 give 31
    // January.
    for (const int day : {31, 1}) listener->Call("onDateSet", NativeValue(), 2024, 0, day);
    EXPECT_TRUE(picked == std::vector{MakeDateTime(2024, 1, 31)});
}

TEST_F(NativeHelpers, PermissionsAreAskedForTogether) {
    namespace Names = PermissionUtil::AndroidPermissions;
    phone->answers["checkPermissions"] = true;
    EXPECT_TRUE(PermissionUtil::CheckPermissions(bridge, {Names::CAMERA, Names::RECORD_AUDIO}));
    // Both permissions travel in one call, joined by a semicolon.
    EXPECT_THAT(phone->TakeCalls(),
                ElementsAre(EndsWith("(android.permission.CAMERA;android.permission.RECORD_AUDIO)")));
    EXPECT_ANY_THROW(PermissionUtil::CheckPermissions(bridge, {}));
}

TEST_F(NativeHelpers, ChinaIsToldByTheCountry) {
    const auto& area = app.Get<AreaDetectUtil>();
    const auto verdicts = [&](const char* country) {
        phone->answers["getCountry"] = country;
        // One digit for each check. MO counts as China but not as the mainland, and lower-case
        // "cn" passes only the iOS check. Strategy 3 says no for every country tried.
        return fmt::format("{:d}{:d}{:d}{:d}", area.IsChina(CountryDetectionStrategy::Native),
                           area.IsChinaMainLand(CountryDetectionStrategy::Native), area.IsChinaByNativeIOS(),
                           area.IsChina(CountryDetectionStrategy(3)));
    };
    EXPECT_EQ(verdicts("CN"), "1110");
    EXPECT_EQ(verdicts("MO"), "1010");
    EXPECT_EQ(verdicts("cn"), "0010");
    EXPECT_EQ(verdicts("VN"), "0000");
}

TEST_F(NativeHelpers, AMissingDnsWrapperIsLookedForAgain) {
    const HttpDnsPort port = AlipdnsHelper::PortOver(phone);
    phone->answers["getIPsV4ByHost"] = "1.2.3.4;";
    phone->missing = {std::string(AlipdnsHelper::WrapperClass)};
    // The failure must not be remembered, since the same port has to work once the class can be
    // found.
    EXPECT_THROW(port.getIPsV4ByHost("a"), NativeError);
    phone->missing = {};
    EXPECT_EQ(port.getIPsV4ByHost("a"), "1.2.3.4;");
}

TEST_F(NativeHelpers, PurchasesAreKeptAndADamagedLogIsPutAside) {
    app.Lend<WallClock>(clock);
    const std::filesystem::path file = app.folder / "player/purchase_records.bytes";
    // An empty file counts as no records and not as damage.
    WriteFile(file, "");
    EXPECT_THAT(PurchaseRecorder(app).records(), IsEmpty());

    const ExpectedLog damage("purchase_records.bytes");
    WriteFile(file, "damaged");
    // Each step uses a new recorder, so the record must pass through the file. The unreadable
    // content is moved to a .damaged file before the new record is saved.
    PurchaseRecorder(app).RecordPurchase("gems", "order");
    EXPECT_EQ(ReadFile(file.native() + ".damaged"), "damaged");
    PurchaseRecorder(app).ShowRecords();
    // A record is shown as product and time, without the order id.
    EXPECT_THAT(phone->TakeCalls(), ElementsAre(EndsWith("showInfos(activity, [gems;2023-11-14 22:13:20])")));
}

}  // namespace native_helpers_test
