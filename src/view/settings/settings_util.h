#pragma once

#include <optional>
#include <string_view>

#include "engine/task/event.h"

class Preferences;
class Scope;

// The preferences that hold the player's settings, as short texts: "l", "m", "h" and "vh" for low to very high, "on"
// and "of".
namespace SettingKeys {
inline constexpr std::string_view FrameRate = "FRAME_RATE";  // "l", "h" or "dyn".
inline constexpr std::string_view Resolution = "RESOLUTION";
inline constexpr std::string_view Quality = "QUALITY";
inline constexpr std::string_view Music = "MUSIC";
inline constexpr std::string_view Vibrate = "VIBRATE";
inline constexpr std::string_view BuildingMode = "BUILDING_MODE";  // "move_with_camera" or "drag_move".
inline constexpr std::string_view ParticleNumberRatio = "PARTICLE_NUMBER_RATIO";

// Integers. `Overridden` is 1 once the player has chosen any setting, `PictureChosen` once he has chosen the
// resolution, the quality or the frame rate. The levels are the highest choices that suit the device, from 0 for "l".
inline constexpr std::string_view Overridden = "DEFAULT_SETTINGS_OVERRIED";
inline constexpr std::string_view PictureChosen = "PICTURE_SETTINGS_CHOSEN";
inline constexpr std::string_view DefaultFrameRateLevel = "DEFAULT_FRAME_RATE_LEVEL";
inline constexpr std::string_view DefaultQualityLevel = "DEFAULT_QUALITY_LEVEL";
inline constexpr std::string_view DefaultResolutionLevel = "DEFAULT_RESOLUTION_LEVEL";

// Integers. `PresetStepsLowered` is the number of steps by which trials have lowered the preset. `PresetTrials` is the
// number of trials in a row that have agreed. The trials are over when it is 2.
inline constexpr std::string_view PresetStepsLowered = "DEFAULT_SETTINGS_LOWERED";
inline constexpr std::string_view PresetTrials = "DEFAULT_SETTINGS_TRIED";
}  // namespace SettingKeys

// What the player has set on this device: app.Need<SettingsUtil>(). Until he chooses, a preset applies.
class SettingsUtil : public Owner {
public:
    enum class BuildingOperationMode { MoveWithCamera, DragMove };

    struct Settings {
        static constexpr int Dynamic = -1;

        int Resolution = 0;    // Lines of the scene's picture, at most.
        int FrameRate = 0;     // Or Dynamic: high while something moves.
        bool MusicOn = false;  // All sound, not only music.
        bool Vibrate = false;
        BuildingOperationMode BuildingMode = BuildingOperationMode::MoveWithCamera;
        bool AOOn = false, ShadowOn = false, GrassOn = false, HDROn = false, OutlineOn = false;
        int ShadowResolution = 0;  // From 0 to 3.
        float ParticleNumberRatio = 1;
    };

    explicit SettingsUtil(Scope& app);

    // The settings as of the last GameSettingsChangedAction. Until the next one, only the building mode can change: the
    // first mouse click switches to the default for a mouse, unless the player has chosen a mode.
    const Settings& GetUserSettings() const;
    Settings LoadUserSettings() const;

    // Raised by the code that has changed a preference. Listeners already get the new settings.
    Event<> GameSettingsChangedAction;

    // Stores the player's choice and applies it at once. Presets never change a picture that the player has chosen.
    void Choose(std::string_view key, std::string_view value);
    bool HasChosenPicture() const;
    bool IsAutomatic(std::string_view key) const;  // Whether a preset decides this setting, and may change it again.

    // These two only write the preferences. A score of -1 means that the device was not measured.
    void ConstructSettingFromDeviceScore(int score, bool ios);
    void SetUserSettingsToDefaultValue();

    // A preset is on trial until the machine has drawn a match with it fast enough. A lowered preset is tried again at
    // the next start, until two starts agree.
    bool IsPresetOnTrial() const;
    void EndPresetTrial();

    // Raises a lowered preset by one step and puts it on trial. False if none was lowered or the player chose the
    // picture.
    bool ResumePresetTrial();

    // Each call changes one thing. LowerPreset lowers a high or dynamic frame rate; if the rate is already low, it
    // switches to the next cheaper preset. RaisePreset goes back by one preset. Changes apply immediately. False if
    // there is nothing left to change.
    bool LowerPreset();
    bool RaisePreset();

    bool SupportVibrate = true;
    std::string_view DefaultVibrateSelection() const { return SupportVibrate ? "on" : "of"; }

    // A mouse drags the new building. A finger would hide the building, so it moves the map instead.
    std::string_view DefaultBuildingMode() const { return _hasMouse ? "drag_move" : "move_with_camera"; }

private:
    void OnGameSettingsChanged() { _currentSettings = LoadUserSettings(); }
    void FindMouse();
    int StepsLowered() const;

    Preferences& _preferences;
    int _stepsLoweredBeforeTrial = 0;
    bool _trialHasEnded = false;  // Since the app's start.
    bool _hasMouse = false;       // The player has clicked with a mouse.
    mutable std::optional<Settings> _currentSettings;
};
