#include "view/settings/settings_util.h"

#include <algorithm>
#include <array>
#include <climits>
#include <string>

#include "engine/base/scope.h"
#include "engine/files/preferences.h"

namespace {

// Each table below has a place for these, and a fifth for any other text.
constexpr std::array<std::string_view, 4> SettingLevels = {"l", "m", "h", "vh"};
enum SettingLevel { Low, Medium, High, VeryHigh };

constexpr int LinesByLevel[] = {360, 480, 720, 1080, 480};
constexpr float ParticlesByLevel[] = {0.33f, 0.66f, 1, 2, 1};
constexpr SettingsUtil::Settings LooksByLevel[] = {
    {.GrassOn = true, .HDROn = true},
    {.GrassOn = true, .HDROn = true, .OutlineOn = true},
    {.ShadowOn = true, .GrassOn = true, .HDROn = true, .OutlineOn = true, .ShadowResolution = 2},
    {.AOOn = true, .ShadowOn = true, .GrassOn = true, .HDROn = true, .OutlineOn = true, .ShadowResolution = 3},
    {},
};

struct PicturePreset {
    SettingLevel resolution, quality;
    int resolutionLevel = resolution, qualityLevel = quality;  // What is offered without a warning.
};

constexpr int FastDeviceScore = 90;
constexpr std::pair<int, PicturePreset> PresetsFromScore[] = {{60, {High, High}},
                                                              {45, {High, Medium, 1, 1}},
                                                              {35, {Medium, Medium}},
                                                              {25, {Low, Medium, 1, 0}},
                                                              {INT_MIN, {Low, Low}}};

// In the order of their trial. The town needs its shadows more than its pixels.
constexpr PicturePreset CheaperPresets[] = {{High, High}, {Medium, High}, {Medium, Medium}, {Low, Low}};

int LevelOf(const Preferences& preferences, std::string_view key, const char* otherwise) {
    return int(std::ranges::find(SettingLevels, preferences.GetString(key, otherwise)) - SettingLevels.begin());
}

void WritePreset(Preferences& preferences, const PicturePreset& preset) {
    preferences.SetString(SettingKeys::Resolution, std::string(SettingLevels[preset.resolution]));
    preferences.SetString(SettingKeys::Quality, std::string(SettingLevels[preset.quality]));
    preferences.SetInt(SettingKeys::DefaultResolutionLevel, preset.resolutionLevel);
    preferences.SetInt(SettingKeys::DefaultQualityLevel, preset.qualityLevel);
}

}  // namespace

SettingsUtil::SettingsUtil(Scope& app) : _preferences(app.Need<Preferences>()) {
    GameSettingsChangedAction.Listen(*this, [this] { OnGameSettingsChanged(); });
}

const SettingsUtil::Settings& SettingsUtil::GetUserSettings() const {
    if (!_currentSettings) _currentSettings = LoadUserSettings();
    return *_currentSettings;
}

SettingsUtil::Settings SettingsUtil::LoadUserSettings() const {
    Settings settings = LooksByLevel[LevelOf(_preferences, SettingKeys::Quality, "vh")];
    settings.Resolution = LinesByLevel[LevelOf(_preferences, SettingKeys::Resolution, "h")];
    settings.ParticleNumberRatio = ParticlesByLevel[LevelOf(_preferences, SettingKeys::ParticleNumberRatio, "h")];
    const std::string frameRate = _preferences.GetString(SettingKeys::FrameRate, "l");
    settings.FrameRate = frameRate == "dyn" ? Settings::Dynamic : frameRate == "h" ? 60 : 30;
    settings.MusicOn = _preferences.GetString(SettingKeys::Music, "on") == "on";
    settings.Vibrate = _preferences.GetString(SettingKeys::Vibrate, std::string(DefaultVibrateSelection())) == "on";
    if (_preferences.GetString(SettingKeys::BuildingMode) == "drag_move")
        settings.BuildingMode = BuildingOperationMode::DragMove;
    return settings;
}

void SettingsUtil::Choose(std::string_view key, std::string_view value) {
    _preferences.SetString(key, std::string(value));
    _preferences.SetInt(SettingKeys::Overridden, 1);
    GameSettingsChangedAction.Raise();
}

void SettingsUtil::ConstructSettingFromDeviceScore(int score, bool ios) {
    if (score == -1 || _preferences.GetInt(SettingKeys::Overridden) == 1) return;
    const auto band = std::ranges::find_if(PresetsFromScore, [&](const auto& from) { return score >= from.first; });
    WritePreset(_preferences, band->second);
    const bool isFast = score >= FastDeviceScore;
    _preferences.SetString(SettingKeys::FrameRate, !isFast ? "l" : ios ? "dyn" : "h");
    _preferences.SetInt(SettingKeys::DefaultFrameRateLevel, isFast);
    _preferences.Erase(SettingKeys::PresetTried);
}

void SettingsUtil::SetUserSettingsToDefaultValue() {
    _preferences.SetString(SettingKeys::FrameRate, "l");
    _preferences.SetString(SettingKeys::Resolution, "h");
    _preferences.SetString(SettingKeys::Music, "on");
    _preferences.SetString(SettingKeys::Vibrate, std::string(DefaultVibrateSelection()));
    _preferences.SetString(SettingKeys::Quality, "vh");
}

bool SettingsUtil::IsPresetOnTrial() const {
    return _preferences.GetInt(SettingKeys::Overridden) != 1 && _preferences.GetInt(SettingKeys::PresetTried) != 1;
}

bool SettingsUtil::LowerPreset() {
    const int resolution = LevelOf(_preferences, SettingKeys::Resolution, "h");
    const int quality = LevelOf(_preferences, SettingKeys::Quality, "vh");
    const auto cheaper = std::ranges::find_if(CheaperPresets, [&](const PicturePreset& preset) {
        return preset.resolution <= resolution && preset.quality <= quality &&
               (preset.resolution < resolution || preset.quality < quality);
    });
    if (GetUserSettings().FrameRate != 30) {
        _preferences.SetString(SettingKeys::FrameRate, "l");
        _preferences.SetInt(SettingKeys::DefaultFrameRateLevel, 0);
    } else if (cheaper != std::end(CheaperPresets)) {
        WritePreset(_preferences, *cheaper);
    } else {
        return false;
    }
    GameSettingsChangedAction.Raise();
    return true;
}

// What the machine has just drawn is offered without a warning, also where no preset was ever written.
void SettingsUtil::EndPresetTrial() {
    if (!_preferences.HasKey(SettingKeys::Quality)) WritePreset(_preferences, {High, VeryHigh});
    _preferences.SetInt(SettingKeys::PresetTried, 1);
}
