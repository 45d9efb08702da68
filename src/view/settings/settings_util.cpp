#include "view/settings/settings_util.h"

#include <algorithm>
#include <array>
#include <climits>
#include <string>

#include "engine/app/app.h"
#include "engine/base/scope.h"
#include "engine/files/preferences.h"

namespace {

// Each table "...ByLevel" has an entry for each of these texts, and a fifth for any other text.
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
    int resolutionLevel = resolution, qualityLevel = quality;  // The settings panel warns if a higher level is chosen.
};

constexpr int FastDeviceScore = 90;
constexpr std::pair<int, PicturePreset> PresetsFromScore[] = {{60, {High, High}},
                                                              {45, {High, Medium, 1, 1}},
                                                              {35, {Medium, Medium}},
                                                              {25, {Low, Medium, 1, 0}},
                                                              {INT_MIN, {Low, Low}}};

// From the finest to the coarsest. For the town, shadows matter more than resolution.
constexpr PicturePreset PresetSteps[] = {{High, VeryHigh}, {High, High}, {Medium, High}, {Medium, Medium}, {Low, Low}};

bool IsPictureSetting(std::string_view key) {
    return key == SettingKeys::Resolution || key == SettingKeys::Quality || key == SettingKeys::FrameRate;
}

int LevelOf(const Preferences& preferences, std::string_view key, const char* otherwise) {
    return int(std::ranges::find(SettingLevels, preferences.GetString(key, otherwise)) - SettingLevels.begin());
}

// Finds the finest step that does not exceed the current settings. The bool is true if both are equal.
std::pair<const PicturePreset*, bool> NearestStep(const Preferences& preferences) {
    const int resolution = LevelOf(preferences, SettingKeys::Resolution, "h");
    const int quality = LevelOf(preferences, SettingKeys::Quality, "vh");
    const PicturePreset* nearest = std::ranges::find_if(PresetSteps, [&](const PicturePreset& preset) {
        return preset.resolution <= resolution && preset.quality <= quality;
    });
    return {nearest, nearest->resolution == resolution && nearest->quality == quality};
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
    app.Need<EventBus>().Listen<ON_INPUT>(*this, [this](const Input& input) {
        if (input.mousePressed && !_hasMouse) FindMouse();
    });
}

// Updates only the building mode. The other settings wait for the next change notice.
void SettingsUtil::FindMouse() {
    _hasMouse = true;
    if (_currentSettings) _currentSettings->BuildingMode = LoadUserSettings().BuildingMode;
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
    if (_preferences.GetString(SettingKeys::BuildingMode, std::string(DefaultBuildingMode())) == "drag_move")
        settings.BuildingMode = BuildingOperationMode::DragMove;
    return settings;
}

void SettingsUtil::Choose(std::string_view key, std::string_view value) {
    _preferences.SetString(key, std::string(value));
    _preferences.SetInt(SettingKeys::Overridden, 1);
    if (IsPictureSetting(key)) _preferences.SetInt(SettingKeys::PictureChosen, 1);
    GameSettingsChangedAction.Raise();
}

bool SettingsUtil::HasChosenPicture() const { return _preferences.GetInt(SettingKeys::PictureChosen) == 1; }

bool SettingsUtil::IsAutomatic(std::string_view key) const { return IsPictureSetting(key) && !HasChosenPicture(); }

void SettingsUtil::ConstructSettingFromDeviceScore(int score, bool ios) {
    if (score == -1 || _preferences.GetInt(SettingKeys::Overridden) == 1) return;
    const auto band = std::ranges::find_if(PresetsFromScore, [&](const auto& from) { return score >= from.first; });
    WritePreset(_preferences, band->second);
    const bool isFast = score >= FastDeviceScore;
    _preferences.SetString(SettingKeys::FrameRate, !isFast ? "l" : ios ? "dyn" : "h");
    _preferences.SetInt(SettingKeys::DefaultFrameRateLevel, isFast);
    _preferences.Erase(SettingKeys::PresetStepsLowered);
}

void SettingsUtil::SetUserSettingsToDefaultValue() {
    _preferences.SetString(SettingKeys::FrameRate, "l");
    _preferences.SetString(SettingKeys::Resolution, "h");
    _preferences.SetString(SettingKeys::Music, "on");
    _preferences.SetString(SettingKeys::Vibrate, std::string(DefaultVibrateSelection()));
    _preferences.SetString(SettingKeys::Quality, "vh");
}

bool SettingsUtil::LowerPreset() {
    if (HasChosenPicture()) return false;
    const auto [nearest, isInUse] = NearestStep(_preferences);
    const PicturePreset* cheaper = isInUse ? nearest + 1 : nearest;
    if (GetUserSettings().FrameRate != 30) {
        _preferences.SetString(SettingKeys::FrameRate, "l");
    } else if (cheaper != std::end(PresetSteps)) {
        WritePreset(_preferences, *cheaper);
    } else {
        return false;
    }
    _preferences.SetInt(SettingKeys::PresetStepsLowered, StepsLowered() + 1);
    GameSettingsChangedAction.Raise();
    return true;
}

bool SettingsUtil::RaisePreset() {
    if (HasChosenPicture()) return false;
    // The machine has just drawn the default preset in time. Once it is stored, the settings panel does not warn
    // against it.
    if (!_preferences.HasKey(SettingKeys::Quality)) WritePreset(_preferences, PresetSteps[0]);
    const int lowered = StepsLowered();
    const PicturePreset* preset = NearestStep(_preferences).first;
    if (lowered == 1 && _preferences.GetInt(SettingKeys::DefaultFrameRateLevel) > 0) {
        _preferences.SetString(SettingKeys::FrameRate, "h");
    } else if (lowered > 0 && preset != std::begin(PresetSteps)) {
        WritePreset(_preferences, preset[-1]);
    } else {
        return false;
    }
    _preferences.SetInt(SettingKeys::PresetStepsLowered, lowered - 1);
    GameSettingsChangedAction.Raise();
    return true;
}

int SettingsUtil::StepsLowered() const { return _preferences.GetInt(SettingKeys::PresetStepsLowered); }
