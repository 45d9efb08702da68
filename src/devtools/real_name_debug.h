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

// What the identity check knows of the player, of his play and his payments, the clock that it goes by, and its
// servers: for testers, who can change all of it here. It is a tool, and lies over the whole game where the settings of
// the check ask for that.
class RealNameDebug : public Component {
public:
    static void OpenOverTheGame(Scope& app);

    bool followsSettings = false;  // It is there only while they want it.
    bool isShowDebug = false;      // The panel is open.
    PlayPermission canPlay;
    void OnDebugClicked();
    void OnStatusClicked();

    // Payments succeed without money. An age below 1 is that of an unknown player.
    void OnPurchaseClicked();
    void SetAge(int age);
    void OnPendingSwitched(bool isPending);
    void OnClearIdentitiesClicked();
    void OnClearChangesClicked();
    void OnClearMaxAgeClicked();
    void OnClearPlayClicked();

    // The clock follows real time, stands where it was set, or runs on from there.
    bool normalRunTime = true, continueCustomTime = false;
    void OnRunTimeClicked();
    void OnContinueSwitched(bool on);
    void OnDateEdited(const std::string& typed);
    void OnAcceptTimeClicked();

    void OnCloseWindowClicked();
    void OnSetServerClicked() { SetLoginSvrFetchSdkSvr(); }
    Task<> SetLoginSvrFetchSdkSvr();
    void OnPauseClicked();

    // What has been typed counts while the toggle beside it is on.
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
