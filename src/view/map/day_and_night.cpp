#include "view/map/day_and_night.h"

#include <cmath>

#include "engine/base/absent_error.h"
#include "engine/base/log.h"
#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "engine/draw/texture.h"
#include "engine/screen/renderer.h"
#include "engine/time/frame_clock.h"
#include "sim/core/game_timer.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/match_view.h"
#include "view/map/land_events.h"
#include "view/map/land_materials.h"
#include "view/map/spectrums.h"
#include "view/map/tile_colors.h"

namespace {

constexpr float ChangeSeconds = 2;
constexpr float CloudShade = 0.3f;
constexpr Color LampLight = Color::Hex(0xFFBE62, 0.9f);

}  // namespace

DayAndNight::DayAndNight(Scope& scene)
    : _grid(scene.Need<MatchView>().Read<MapGrid>()),
      _timer(scene.Need<MatchView>().Read<GameTimer>()),
      _clock(scene.Need<FrameClock>()),
      _start(_clock.Time()),
      _tweens(scene.Need<Tweens>()),
      _renderer(scene.Need<Renderer>()),
      _camera(scene.Need<Camera>()),
      _around(scene.Need<Surroundings>()),
      _land(scene.Need<LandMaterials>()),
      _swing(_clock, _around.sunRotation) {
    const auto& tables = scene.Need<Configurator>();
    const int mapId = scene.Need<MatchView>().Read<MatchSetup>().mapId;
    const MapConfig* map = tables.Get<MapConfig>().At(mapId);
    if (!map) LogWarning("A run has outlived row {} of map_config: it takes the first look", mapId);
    _environment = tables.Get<EnvironmentConfig>().At(map ? map->environment : 0);
    if (!_environment) throw AbsentError("a row of environment_config");
}

void DayAndNight::Started() {
    Scope& scene = GetScope();
    const auto& tables = scene.Need<Configurator>();
    const auto& setup = scene.Need<MatchView>().Read<MatchSetup>();
    _lengths = _environment->DayLengthByIndex(setup.lesson);
    const std::string* keys[] = {&_environment->env_0_day, &_environment->env_0_night, &_environment->env_1_day,
                                 &_environment->env_1_night};
    for (size_t i = 0; i < _looks.size(); ++i) {
        _looks[i] = tables.Get<Look>().Find(*keys[i]);
        _spectrums[i] = MakeColorLookUpTable(_looks[i]->spectrum_name);
    }
    _renderer.globals.Set("_CloudShade", CloudShade);
    ColorGround();
    _phase = DayPhaseAt(_lengths, MatchSeconds());
    _around.shadowPivot = Vector3{0.5f, 0, 0.5f} * float(_grid.Width());
    _from = _to = FindLook();
    Show(1);
    EndChange();
    ListenToScene(scene.Need<EventBus>());
}

void DayAndNight::ListenToScene(EventBus& events) {
    events.Listen<GRAB_IS_NIGHT>(*this, [this](IsNightArg& night) { night.Value = IsNight(); });
    events.Listen<RESET_ALL_LIGHT>(*this, [this] { ResetLight(); });
    events.Listen<DEBUG_RESET_PRODUCTIVITY_COLOR_LIST>(
        *this, [this](const auto& colors) { ColorGround("_MapTextureFrom", colors.list); });
    events.Listen<MAP_EDITOR_RESET_PRODUCTIVITY_COLOR_LIST>(*this, [this] { ColorGround(); });
}

void DayAndNight::Updated() {
    _renderer.globals.Set("Time", float(_clock.Time() - _start));
    _swing.Update();

    const DayPhase phase = DayPhaseAt(_lengths, MatchSeconds());
    if (phase.index == _phase.index) return;
    _phase = phase;
    BeginChange();
}

void DayAndNight::BeginChange() {
    _change.Complete();
    _swing.StopRotation();
    _sunBefore = _around.sunRotation;
    _to = FindLook();
    _change = _tweens.Run(*this, 0.0f, 1.0f, ChangeSeconds, [this](float part) { Show(part); });
    _change.Eased(EaseKind::Linear).Unscaled().OnComplete([this] { EndChange(); });
}

void DayAndNight::EndChange() {
    _from = _to;
    if (!_disableLight) _swing.StartRotation();
}

// Ends the colour grading and the night, because the next scene uses the same renderer.
void DayAndNight::Destroyed() {
    _renderer.finish.Set("_GradeContribution", 0.0f);
    _renderer.globals.Set("Darkness", 0.0f);
}

void DayAndNight::ColorGround() {
    ColorGround("_MapTextureFrom", _looks[0]->productivity_color_list);
    ColorGround("_MapTextureTo", _looks[2]->productivity_color_list);
}

void DayAndNight::ColorGround(ValueName season, std::span<const Color> byProductivity) {
    const std::vector<Color> colors = CalculateTileColors(_grid, byProductivity);
    _renderer.globals.Set(
        season, std::make_shared<Texture>(_grid.Width(), _grid.Width(), colors, TextureOptions{TextureFilter::Smooth}));
}

int DayAndNight::MatchSeconds() const { return int(float(_timer.CurrentTime())); }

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
    _around.sunColor = Mixed(&Look::parallel_light_color, part);
    _around.sunIntensity = Mixed(&Look::parallel_light_intensity, part);
    const float turned = FunctionOf(EaseKind::InOutSine)(part, 0, 1, 1);
    _around.sunRotation = Slerp(_sunBefore, Quaternion::FromEuler(_looks[size_t(_to)]->parallel_euler_angles), turned);
    _around.skyColor = Mixed(&Look::sky_color, part);
    _around.equatorColor = Mixed(&Look::equator_color, part);
    _around.groundColor = Mixed(&Look::ground_color, part);
    _around.fogColor = _camera.background = Mixed(&Look::cameraBgColor, part);

    const float darkness = Lerp(float(!_looks[size_t(_from)]->is_day), float(!_looks[size_t(_to)]->is_day), part);
    _renderer.globals.Set("Darkness", darkness);
    _renderer.globals.Set("LampLight", Color{LampLight.r, LampLight.g, LampLight.b, LampLight.a * darkness});

    // One spectrum fades out, then the other in.
    _renderer.finish.Set("_Grade", _spectrums[size_t(part < 0.5f ? _from : _to)]);
    _gradeContribution = std::abs(2 * part - 1);
    ShowGrade();
}

void DayAndNight::ShowGrade() const { _renderer.finish.Set("_GradeContribution", _gradeWeight * _gradeContribution); }

void DayAndNight::SetGradeWeight(float weight) {
    _gradeWeight = weight;
    ShowGrade();
}

void DayAndNight::ShowLand(float part) {
    _renderer.globals.Set("_Season", Lerp(float(_from / 2), float(_to / 2), part));
    _land.plants.Set("_LocalColor", Mixed(&Look::tree_color, part));
    _land.guide.Set("_BaseColor", Mixed(&Look::parallel_light_color, part));
    _land.tileEdge.Set("_BaseColor", Mixed(&Look::parallel_light_color, part));
    _land.fog.Set("_Color", Mixed(&Look::fogMainColor, part));
    _land.water.Set("_MainColor", Mixed(&Look::waterMainColor, part));
    _land.water.Set("_LightColor", Mixed(&Look::waterLightColor, part));
    _land.water.Set("_FoamColor", Mixed(&Look::waterFoamColor, part));
    _land.water.Set("_FoamSpeed", _looks[size_t(_to)]->waterFoamSpeed);
    _land.water.Set("_WaveSpeed", _looks[size_t(_to)]->waterWaveSpeed);
}

void DayAndNight::ShowGrass(float part) {
    auto& kinds = _land.grassKinds;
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
    _swing.StopRotation();
    _around.sunRotation = Quaternion::FromEuler({30, -15, 0});
    _around.sunColor = Color();
    _around.sunIntensity = 1.5f;
    _around.shadowStrength = 0.6f;
    _around.skyColor = Color::Hex(0x363A42);
    _around.equatorColor = Color::Hex(0x1D2022);
    _around.groundColor = Color::Hex(0x0C0B09);
}
