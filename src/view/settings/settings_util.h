#pragma once

#include <optional>
#include <string_view>

#include "engine/task/event.h"

class Preferences;
class Scope;

// The keys of the player's settings. Values are "l", "m", "h", "vh", or "on" and "of" (with one "f").
namespace SettingKeys {
inline constexpr std::string_view FrameRate = "FRAME_RATE";  // "l", "h" or "dyn".
inline constexpr std::string_view Resolution = "RESOLUTION";
inline constexpr std::string_view Quality = "QUALITY";
inline constexpr std::string_view Music = "MUSIC";
inline constexpr std::string_view Vibrate = "VIBRATE";
inline constexpr std::string_view BuildingMode = "BUILDING_MODE";  // "move_with_camera" or "drag_move".
inline constexpr std::string_view ParticleNumberRatio = "PARTICLE_NUMBER_RATIO";

// These settings are stored as integers. The lowest level is 0.
inline constexpr std::string_view Overridden = "DEFAULT_SETTINGS_OVERRIED";   // 1 once the player has chosen a setting.
inline constexpr std::string_view PictureChosen = "PICTURE_SETTINGS_CHOSEN";  // 1 once a picture setting was chosen.
inline constexpr std::string_view DefaultFrameRateLevel = "DEFAULT_FRAME_RATE_LEVEL";
inline constexpr std::string_view DefaultQualityLevel = "DEFAULT_QUALITY_LEVEL";
inline constexpr std::string_view DefaultResolutionLevel = "DEFAULT_RESOLUTION_LEVEL";

// The number of steps by which the preset was lowered.
inline constexpr std::string_view PresetStepsLowered = "DEFAULT_SETTINGS_LOWERED";
}  // namespace SettingKeys

// The player's settings on this device. A preset decides the resolution, quality and frame rate until the player
// changes one of them.
class SettingsUtil : public Owner {
public:
    enum class BuildingOperationMode { MoveWithCamera, DragMove };

    struct Settings {
        static constexpr int Dynamic = -1;

        int Resolution = 0;    // The greatest height of the scene's picture, in pixels.
        int FrameRate = 0;     // Frames a second, or Dynamic: high only during a press or camera movement.
        bool MusicOn = false;  // All sound, not only music.
        bool Vibrate = false;
        BuildingOperationMode BuildingMode = BuildingOperationMode::MoveWithCamera;
        bool AOOn = false, ShadowOn = false, GrassOn = false, HDROn = false, OutlineOn = false;
        int ShadowResolution = 0;  // From 0 to 3.
        float ParticleNumberRatio = 1;
    };

    explicit SettingsUtil(Scope& app);

    // Updated at each GameSettingsChangedAction. The first mouse click may also change the building mode.
    const Settings& GetUserSettings() const;
    Settings LoadUserSettings() const;

    // Raised by the code that has changed a preference. Listeners already get the new settings.
    Event<> GameSettingsChangedAction;

    // Stores the player's choice and applies it at once.
    void Choose(std::string_view key, std::string_view value);
    bool HasChosenPicture() const;
    bool IsAutomatic(std::string_view key) const;  // Whether a preset decides this setting, and may change it again.

    // These two only write the preferences. A score of -1 means that the device was not measured.
    void ConstructSettingFromDeviceScore(int score, bool ios);
    void SetUserSettingsToDefaultValue();

    // Change the preset by one step, also for later starts. False if there is no such step, or if the player has chosen
    // picture settings.
    bool LowerPreset();  // Lowers the frame rate first.
    bool RaisePreset();  // Only undoes LowerPreset.

    bool SupportVibrate = true;
    std::string_view DefaultVibrateSelection() const { return SupportVibrate ? "on" : "of"; }

    // A mouse drags the new building. A finger would hide the building, so it moves the map instead.
    std::string_view DefaultBuildingMode() const { return _hasMouse ? "drag_move" : "move_with_camera"; }

private:
    void OnGameSettingsChanged() { _currentSettings = LoadUserSettings(); }
    void FindMouse();
    int StepsLowered() const;

    Preferences& _preferences;
    bool _hasMouse = false;  // The player has clicked with a mouse.
    mutable std::optional<Settings> _currentSettings;
};
