#pragma once

#include <functional>
#include <string>

#include "engine/time/date_time.h"
#include "online/platform/bridge/native_bridge.h"

// Not used by the game yet. Functions of the platform's side, such as its date picker.
class NativeUtil {
public:
    explicit NativeUtil(Scope& app);

    std::string GetCountryCode() const;  // For example "CN".
    static std::string GetLocaleIdentifier() { return ""; }

    // In a build without the store's agent, these log a line and return false.
    bool callIsGooglePlayServicesAvailable() const { return AskGooglePlay("isGooglePlayServicesAvailable"); }
    bool callIsGooglePlayGamesInstalled() const { return AskGooglePlay("isGooglePlayGamesInstalled"); }

    // Calls `onDateSet` at most once, on the platform's own thread.
    void CallShowDatePicker(std::function<void(DateTime)> onDateSet, DateTime openingDate) const;

    void OnTakeScreenShot() const;
    void OnRecordVideo() const;
    std::function<void()> OnTakeScreenAction, OnRecordVideoAction;

    // Stubs that do nothing.
    static bool IsRecordVideo() { return false; }
    static bool CheckPhotoLibraryAccess() { return false; }
    static void RequestPhotoLibraryAccess() {}
    static void RequestReview() {}
    static void AddScreenShotAndRecordVideoCb() {}
    static void ShowScreenShotOrVideoRecordDialog() {}
    static void ShowSimpleDialog(const std::string& /*title*/, const std::string& /*content*/,
                                 const std::string& /*button*/) {}
    static void ShowDialogWithExit(const std::string& /*title*/, const std::string& /*content*/,
                                   const std::string& /*button*/) {}

private:
    bool AskGooglePlay(const char* method) const;

    NativeBridge& _bridge;
};
