#include "view/map/day_and_night.h"

#include <cmath>

#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "engine/draw/texture.h"
#include "engine/screen/renderer.h"
#include "engine/time/frame_clock.h"
#include "sim/core/game_timer.h"
#include "sim/data/configurator.h"
#include "sim/match/match.h"
#include "view/map/land_events.h"
#include "view/map/land_materials.h"
#include "view/map/spectrums.h"
#include "view/map/tile_colors.h"

namespace {

constexpr float ChangeSeconds = 2;
constexpr float CloudShade = 0.3f;
constexpr Color LampLight = Color::Hex(0xFFBE62, 0.9f);

}  // namespace

void DayAndNight::Started() {
    const Scope& scene = GetScope();
    const auto& tables = scene.Need<Configurator>();
    const auto& setup = scene.Need<Match>().Need<MatchSetup>();
    _environment = tables.Get<EnvironmentConfig>().At(tables.Get<MapConfig>().At(setup.mapId)->environment);
    _lengths = _environment->DayLengthByIndex(setup.lesson);
    const std::string* keys[] = {&_environment->env_0_day, &_environment->env_0_night, &_environment->env_1_day,
                                 &_environment->env_1_night};
    for (size_t i = 0; i < _looks.size(); ++i) {
        _looks[i] = tables.Get<Look>().Find(*keys[i]);
        _spectrums[i] = MakeColorLookUpTable(_looks[i]->spectrum_name);
    }
    scene.Need<Renderer>().globals.Set("_CloudShade", CloudShade);
    ColorGround();
    _phase = DayPhaseAt(_lengths, MatchSeconds());
    _from = _to = FindLook();
    Show(1);
    scene.Need<EventBus>().Listen<GRAB_IS_NIGHT>(*this, [this](IsNightArg& night) { night.Value = IsNight(); });
    scene.Need<EventBus>().Listen<RESET_ALL_LIGHT>(*this, [this] { ResetLight(); });
}

void DayAndNight::Updated() {
    const Scope& scene = GetScope();
    scene.Need<Renderer>().globals.Set("Time", float(scene.Need<FrameClock>().Time()));

    const DayPhase phase = DayPhaseAt(_lengths, MatchSeconds());
    if (phase.index == _phase.index) return;
    _phase = phase;
    _change.Complete();
    _to = FindLook();
    _change = scene.Need<Tweens>().Run(*this, 0.0f, 1.0f, ChangeSeconds, [this](float part) { Show(part); });
    _change.Eased(EaseKind::Linear).Unscaled().OnComplete([this] { _from = _to; });
}

// The renderer stays for the next scene.
void DayAndNight::Destroyed() { GetScope().Need<Renderer>().finish.Set("_GradeContribution", 0.0f); }

// The two seasons have grounds of their own, which the shaders blend.
void DayAndNight::ColorGround() {
    const auto& grid = GetScope().Need<Match>().Need<MapGrid>();
    const auto paint = [&](const Look& day) {
        const std::vector<Color> colors = CalculateTileColors(grid, day.productivity_color_list);
        return std::make_shared<Texture>(grid.Width(), grid.Width(), colors, TextureOptions{TextureFilter::Smooth});
    };
    ShaderValues& globals = GetScope().Need<Renderer>().globals;
    globals.Set("_MapTextureFrom", paint(*_looks[0]));
    globals.Set("_MapTextureTo", paint(*_looks[2]));
}

int DayAndNight::MatchSeconds() const { return int(float(GetScope().Need<Match>().Need<GameTimer>().CurrentTime())); }

int DayAndNight::FindLook() const {
    return 2 * SeasonAt(_environment->season_delimiter, MatchSeconds()) + _phase.IsNight();
}

void DayAndNight::Show(float part) {
    ShowLand(part);
    if (_disableLight) return;
    ShowLight(part);
    ShowGrass(part);
}

void DayAndNight::ShowLight(float part) {
    const Scope& scene = GetScope();
    auto& around = scene.Need<Surroundings>();
    around.sunColor = Mixed(&Look::parallel_light_color, part);
    around.sunIntensity = Mixed(&Look::parallel_light_intensity, part);
    const float turned = FunctionOf(EaseKind::InOutSine)(part, 0, 1, 1);
    around.sunRotation = Quaternion::FromEuler(Mixed(&Look::parallel_euler_angles, turned));
    around.skyColor = Mixed(&Look::sky_color, part);
    around.equatorColor = Mixed(&Look::equator_color, part);
    around.groundColor = Mixed(&Look::ground_color, part);
    around.fogColor = scene.Need<Camera>().background = Mixed(&Look::cameraBgColor, part);

    auto& renderer = scene.Need<Renderer>();
    const float darkness = Lerp(float(!_looks[size_t(_from)]->is_day), float(!_looks[size_t(_to)]->is_day), part);
    renderer.globals.Set("LampLight", Color{LampLight.r, LampLight.g, LampLight.b, LampLight.a * darkness});

    // One spectrum fades out, then the other in.
    renderer.finish.Set("_Grade", _spectrums[size_t(part < 0.5f ? _from : _to)]);
    renderer.finish.Set("_GradeContribution", std::abs(2 * part - 1));
}

void DayAndNight::ShowLand(float part) {
    GetScope().Need<Renderer>().globals.Set("_Season", Lerp(float(_from / 2), float(_to / 2), part));
    auto& land = GetScope().Need<LandMaterials>();
    land.plants.Set("_LocalColor", Mixed(&Look::tree_color, part));
    land.guide.Set("_BaseColor", Mixed(&Look::parallel_light_color, part));
    land.fog.Set("_Color", Mixed(&Look::fogMainColor, part));
    land.water.Set("_MainColor", Mixed(&Look::waterMainColor, part));
    land.water.Set("_LightColor", Mixed(&Look::waterLightColor, part));
    land.water.Set("_FoamColor", Mixed(&Look::waterFoamColor, part));
    land.water.Set("_FoamSpeed", _looks[size_t(_to)]->waterFoamSpeed);
    land.water.Set("_WaveSpeed", _looks[size_t(_to)]->waterWaveSpeed);
}

void DayAndNight::ShowGrass(float part) {
    auto& kinds = GetScope().Need<LandMaterials>().grassKinds;
    for (size_t kind = 0; kind < kinds.size(); ++kind) {
        const auto colorIn = [&](int look) {
            const std::vector<Color>& colors = _looks[size_t(look)]->GrassColorList;
            return colors[kind % colors.size()];
        };
        kinds[kind].Set("_BaseColor", Lerp(colorIn(_from), colorIn(_to), part));
    }
}

void DayAndNight::ResetLight() {
    _change.Complete();
    _disableLight = true;
    auto& around = GetScope().Need<Surroundings>();
    around.sunRotation = Quaternion::FromEuler({30, -15, 0});
    around.sunColor = Color();
    around.sunIntensity = 1.5f;
    around.shadowStrength = 0.6f;
    around.skyColor = Color::Hex(0x363A42);
    around.equatorColor = Color::Hex(0x1D2022);
    around.groundColor = Color::Hex(0x0C0B09);
}
