#include "view/map/day_and_night.h"

#include "engine/draw/camera.h"
#include "engine/draw/surroundings.h"
#include "engine/draw/texture.h"
#include "engine/screen/renderer.h"
#include "engine/time/frame_clock.h"
#include "sim/core/game_timer.h"
#include "sim/data/configurator.h"
#include "sim/match/match.h"
#include "view/map/land_materials.h"
#include "view/map/tile_colors.h"

namespace {

constexpr double SecondsBetweenChecks = 0.5;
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
    for (size_t i = 0; i < _looks.size(); ++i) _looks[i] = tables.Get<Look>().Find(*keys[i]);
    ColorGround();
    FindLook();
    _from = _to;
    Show(1);
}

void DayAndNight::Updated() {
    const Scope& scene = GetScope();
    const auto& clock = scene.Need<FrameClock>();
    scene.Need<Renderer>().globals.Set("Time", float(clock.Time()));

    if (clock.FixedUnscaledTime() - _lastCheck < SecondsBetweenChecks) return;
    _lastCheck = clock.FixedUnscaledTime();
    const int before = _phase.index;
    FindLook();
    if (_phase.index == before) return;
    _change.Complete();
    _change = scene.Need<Tweens>().Run(*this, 0.0f, 1.0f, ChangeSeconds, [this](float part) { Show(part); });
    _change.Unscaled().OnComplete([this] { _from = _to; });
}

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

int DayAndNight::LastDayLength() const { return _lengths.empty() ? 0 : _lengths.back(); }

void DayAndNight::FindLook() {
    const int now = int(float(GetScope().Need<Match>().Need<GameTimer>().CurrentTime()));
    _phase = DayPhaseAt(_lengths, now);
    _to = 2 * SeasonAt(_environment->season_delimiter, now) + _phase.IsNight();
}

void DayAndNight::Show(float part) {
    const Scope& scene = GetScope();
    const Look &from = *_looks[size_t(_from)], &to = *_looks[size_t(_to)];
    const auto mixed = [&](auto Look::*value) { return Lerp(from.*value, to.*value, part); };

    auto& around = scene.Need<Surroundings>();
    around.sunColor = mixed(&Look::parallel_light_color);
    around.sunIntensity = mixed(&Look::parallel_light_intensity);
    around.sunRotation = Quaternion::FromEuler(mixed(&Look::parallel_euler_angles));
    around.skyColor = mixed(&Look::sky_color);
    around.equatorColor = mixed(&Look::equator_color);
    around.groundColor = mixed(&Look::ground_color);
    around.fogColor = scene.Need<Camera>().background = mixed(&Look::cameraBgColor);
    const float lamps = Lerp(from.is_day ? 0.0f : LampLight.a, to.is_day ? 0.0f : LampLight.a, part);
    ShaderValues& globals = scene.Need<Renderer>().globals;
    globals.Set("_CloudShade", CloudShade);
    globals.Set("LampLight", Color{LampLight.r, LampLight.g, LampLight.b, lamps});
    globals.Set("_Season", Lerp(float(_from / 2), float(_to / 2), part));

    auto& land = scene.Need<LandMaterials>();
    land.plants.Set("_LocalColor", mixed(&Look::tree_color));
    land.guide.Set("_BaseColor", mixed(&Look::parallel_light_color));
    land.fog.Set("_Color", mixed(&Look::fogMainColor));
    land.water.Set("_MainColor", mixed(&Look::waterMainColor));
    land.water.Set("_LightColor", mixed(&Look::waterLightColor));
    land.water.Set("_FoamColor", mixed(&Look::waterFoamColor));
    land.water.Set("_FoamSpeed", to.waterFoamSpeed);
    land.water.Set("_WaveSpeed", to.waterWaveSpeed);
}
