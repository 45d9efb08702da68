#pragma once

#include <chrono>
#include <string>
#include <string_view>

#include "engine/object/object.h"
#include "engine/task/task.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/text/input_field.h"
#include "online/realname/records/play_rules.h"
#include "sim/data/localization.h"

// Shows testers what the identity check knows, and lets them change it.
class RealNameDebug : public Component {
public:
    static void OpenOverTheGame(Scope& app);

    bool followsSettings = false;  // If true, the setting OpenDebugWindow shows and hides this tool.
    bool isShowDebug = false;      // Whether the panel is open while the tool is shown.
    PlayPermission canPlay;
    void OnDebugClicked();
    void OnStatusClicked();

    // Records a purchase of the typed amount, if the identity check allows it. No money is paid.
    void OnPurchaseClicked();
    void SetAge(int age);  // Values below 1 make the age unknown.
    void OnPendingSwitched(bool isPending);
    void OnClearIdentitiesClicked();
    void OnClearChangesClicked();
    void OnClearMaxAgeClicked();
    void OnClearPlayClicked();

    // Whether the clock shows real time, or runs on from the time that was set. If both are false, it stands still.
    bool normalRunTime = true, continueCustomTime = false;
    void OnRunTimeClicked();
    void OnContinueSwitched(bool on);
    void OnDateEdited(const std::string& typed);
    void OnAcceptTimeClicked();

    void OnCloseWindowClicked();
    void OnSetServerClicked() { SetLoginSvrFetchSdkSvr(); }
    Task<> SetLoginSvrFetchSdkSvr();
    void OnPauseClicked();

    // A typed value is applied while the toggle beside it is on.
    void OnValueEdited(const std::string& /*typed*/) { Show(); }
    void OnValueForced(bool /*on*/) { Show(); }

    Ref<Object> controls, unverified, panel, dates, remain, speed, debug, runTime, pause;
    Ref<Label> payResult, remainTime, clockMode, servers, birthData, playTimePurchaseData;
    Ref<InputField> payAmount, age, playTime, timeSpeed, loginServer;
    Ref<Toggle> setAge, setPlayTime, pending, continueTime;

    RECORD(RealNameDebug, controls, unverified, panel, dates, remain, speed, payResult, remainTime, clockMode, servers,
           birthData, playTimePurchaseData, debug, runTime, pause, payAmount, age, playTime, timeSpeed, loginServer,
           setAge, setPlayTime, pending, continueTime)
    HANDLERS(RealNameDebug, OnDebugClicked, OnStatusClicked, OnPurchaseClicked, OnPendingSwitched,
             OnClearIdentitiesClicked, OnClearChangesClicked, OnClearMaxAgeClicked, OnClearPlayClicked,
             OnRunTimeClicked, OnContinueSwitched, OnDateEdited, OnAcceptTimeClicked, OnCloseWindowClicked,
             OnSetServerClicked, OnPauseClicked, OnValueEdited, OnValueForced)

private:
    void Started() override;
    void Updated() override;

    template <typename T>
    T& Service() const;
    std::string Text(std::string_view chinese, const Localization::Arguments& arguments = {}) const;

    void OnTick(std::chrono::seconds elapsed);
    void Show();
    void ShowRemainTime();
    void ShowValues();
    void ShowClock();
    void ShowServers();
    void ShowFiles();

    double _shownAt = 0;
    bool _isPausing = false;
};
