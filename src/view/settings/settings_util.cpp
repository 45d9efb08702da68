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

// In the order in which they are tried. For the town, shadows matter more than resolution.
constexpr PicturePreset TrialPresets[] = {{High, VeryHigh}, {High, High}, {Medium, High}, {Medium, Medium}, {Low, Low}};
constexpr int AgreeingTrialsNeeded = 2;

bool IsPictureSetting(std::string_view key) {
    return key == SettingKeys::Resolution || key == SettingKeys::Quality || key == SettingKeys::FrameRate;
}

int LevelOf(const Preferences& preferences, std::string_view key, const char* otherwise) {
    return int(std::ranges::find(SettingLevels, preferences.GetString(key, otherwise)) - SettingLevels.begin());
}

// Finds the finest trial preset that does not exceed the current settings. The bool is true if both are equal.
std::pair<const PicturePreset*, bool> NearestTrialPreset(const Preferences& preferences) {
    const int resolution = LevelOf(preferences, SettingKeys::Resolution, "h");
    const int quality = LevelOf(preferences, SettingKeys::Quality, "vh");
    const PicturePreset* nearest = std::ranges::find_if(TrialPresets, [&](const PicturePreset& preset) {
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

SettingsUtil::SettingsUtil(Scope& app)
    : _preferences(app.Need<Preferences>()), _stepsLoweredBeforeTrial(StepsLowered()) {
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
    _preferences.Erase(SettingKeys::PresetTrials);
}

void SettingsUtil::SetUserSettingsToDefaultValue() {
    _preferences.SetString(SettingKeys::FrameRate, "l");
    _preferences.SetString(SettingKeys::Resolution, "h");
    _preferences.SetString(SettingKeys::Music, "on");
    _preferences.SetString(SettingKeys::Vibrate, std::string(DefaultVibrateSelection()));
    _preferences.SetString(SettingKeys::Quality, "vh");
}

bool SettingsUtil::IsPresetOnTrial() const {
    return !_trialHasEnded && !HasChosenPicture() &&
           _preferences.GetInt(SettingKeys::PresetTrials) < AgreeingTrialsNeeded;
}

void SettingsUtil::EndPresetTrial() {
    // If no preset is stored, the first one is in use. Storing it keeps the settings panel from warning against its
    // quality.
    if (!_preferences.HasKey(SettingKeys::Quality)) WritePreset(_preferences, TrialPresets[0]);
    const int agreeing =
        StepsLowered() == _stepsLoweredBeforeTrial ? _preferences.GetInt(SettingKeys::PresetTrials) + 1 : 1;
    _preferences.SetInt(SettingKeys::PresetTrials, StepsLowered() == 0 ? AgreeingTrialsNeeded : agreeing);
    _trialHasEnded = true;
}

bool SettingsUtil::ResumePresetTrial() {
    const int stepsLowered = StepsLowered();
    if (HasChosenPicture() || !RaisePreset()) return false;
    _stepsLoweredBeforeTrial = stepsLowered;
    _preferences.SetInt(SettingKeys::PresetTrials, AgreeingTrialsNeeded - 1);
    _trialHasEnded = false;
    return true;
}

bool SettingsUtil::LowerPreset() {
    const auto [nearest, isInUse] = NearestTrialPreset(_preferences);
    const PicturePreset* cheaper = isInUse ? nearest + 1 : nearest;
    if (GetUserSettings().FrameRate != 30) {
        _preferences.SetString(SettingKeys::FrameRate, "l");
        _preferences.SetInt(SettingKeys::DefaultFrameRateLevel, 0);
    } else if (cheaper != std::end(TrialPresets)) {
        WritePreset(_preferences, *cheaper);
        _preferences.SetInt(SettingKeys::PresetStepsLowered, StepsLowered() + 1);
    } else {
        return false;
    }
    GameSettingsChangedAction.Raise();
    return true;
}

bool SettingsUtil::RaisePreset() {
    const PicturePreset* preset = NearestTrialPreset(_preferences).first;
    if (StepsLowered() <= 0 || preset == std::begin(TrialPresets)) return false;
    WritePreset(_preferences, preset[-1]);
    _preferences.SetInt(SettingKeys::PresetStepsLowered, StepsLowered() - 1);
    GameSettingsChangedAction.Raise();
    return true;
}

int SettingsUtil::StepsLowered() const { return _preferences.GetInt(SettingKeys::PresetStepsLowered); }
