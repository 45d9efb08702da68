#include "view/map/day_and_night.h"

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
    for (size_t i = 0; i < _looks.size(); ++i) _looks[i] = tables.Get<Look>().Find(*keys[i]);
    ColorGround();
    _phase = DayPhaseAt(_lengths, MatchSeconds());
    _from = _to = FindLook();
    Show(1);
    scene.Need<EventBus>().Listen<GRAB_IS_NIGHT>(*this, [this](IsNightArg& night) { night.Value = IsNight(); });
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

int DayAndNight::MatchSeconds() const { return int(float(GetScope().Need<Match>().Need<GameTimer>().CurrentTime())); }

int DayAndNight::FindLook() const {
    return 2 * SeasonAt(_environment->season_delimiter, MatchSeconds()) + _phase.IsNight();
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
