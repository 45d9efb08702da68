#include "try_content/content_trial.h"

#include <algorithm>
#include <set>

#include "devtools/dev_tools.h"
#include "engine/app/app.h"
#include "engine/base/log.h"
#include "engine/draw/particle_effects.h"
#include "engine/files/temporary_folder.h"
#include "engine/model/models.h"
#include "engine/object/scenes.h"
#include "engine/screen/shader.h"
#include "engine/screen/shader_source.h"
#include "engine/template/templates.h"
#include "meta/meta_start.h"
#include "packer/problems.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/map/spectrums.h"
#include "view/render/weather/weather_base.h"
#include "view/scenes/match_scene.h"
#include "view/scenes/view_start.h"

namespace {

namespace fs = std::filesystem;

// Models, effects and shaders that the code names.
constexpr const char* NamedModels[] = {"scaffold_1x",     "farmland",    "crop_0",        "crop_1",     "crop_2",
                                       "crop_3",          "shore_0",     "shore_1",       "shore_2",    "grass_0",
                                       "grass_1",         "grass_2",     "grass_3",       "citizen_0",  "citizen_1",
                                       "citizen_2",       "citizen_3",   "citizen_4",     "labor_idle", "labor_builder",
                                       "TestFogSearcher", "coin_pack_0", "diamond_pack_0"};
constexpr const char* NamedEffects[] = {"vfx_game_start",     "vfx_tile_unlock",     "building_start",
                                        "building_progress",  "building_complete",   "building_collapsed",
                                        "building_removed",   "labor_builder",       "vfx_fall_into_water",
                                        "vfx_soldier_select", "vfx_soldier_upgrade", "vfx_soldier_degrade"};
constexpr const char* NamedShaders[] = {"finish", "flat",      "fog",       "grass", "grass_blades",
                                        "ground", "interface", "line",      "model", "particle",
                                        "plants", "standard",  "tile_edge", "trail", "water"};

// Runs `work`. Each warning or error that it logs becomes a problem with this file, row and column.
template <typename Work>
void Watch(std::string_view file, std::string_view row, std::string_view column, Problems& problems, Work&& work) {
    const LogTap tap([&](LogLevel level, std::string_view line) {
        if (level >= LogLevel::Warning) problems.Add(file, row, column, "{}", line);
    });
    work();
}

void FindNamedLooks(const Scope& app, Problems& problems) {
    for (const char* model : NamedModels) {
        if (!app.Need<Models>().Has(model)) problems.Add("models", model, "", "is missing");
    }
    for (const char* effect : NamedEffects) {
        if (!app.Need<ParticleEffects>().Find(effect)) problems.Add("effects", effect, "", "is missing");
    }
    for (const EnvironmentArgConfig& look : app.Need<Configurator>().Get<EnvironmentArgConfig>())
        Watch("env_config.json", look.season_key, "spectrum_name", problems,
              [&] { MakeColorLookUpTable(look.spectrum_name); });
}

void FindWeathers(Scope& app, Problems& problems) {
    for (const WeathersConfig& schedule : app.Need<Configurator>().Get<WeathersConfig>()) {
        for (const WeatherConfig& weather : schedule.weathers) {
            const Ref<Object> shown = app.Need<Templates>().Find(weather.key);
            if (shown && shown->Get<WeatherBase>()) continue;
            problems.Add("weather_config.json", weather.key, "key", "names no template with a WeatherBase");
        }
    }
}

// Activates the object and all objects below it, so that the `Created` function of every component runs.
void WakeAll(Object& object) {
    object.SetActive(true);
    for (const Ref<Object>& child : object.Children()) WakeAll(*child);
}

void TryTemplates(App& app, Problems& problems) {
    Watch("a match", "", "", problems, [&] {
        app.Need<LoadingManager>().SetPreparedMatch({});  // Always with the same seed, and so with the same land.
        app.Need<Scenes>().Load(MatchSceneName);
        app.RunFrame();
    });
    auto& templates = app.Need<Templates>();
    for (const std::string& name : templates.Names()) {
        Watch(name + ".json", "", "", problems, [&] {
            if (!templates.Find(name)) return;
            const Ref<Object> copy = templates.Instantiate(name, app.Need<Scenes>().Root());
            WakeAll(*copy);
            copy->DestroyNow();
        });
    }
}

// Returns the shaders to compile. Included files are compiled as parts of other shaders.
std::set<std::string> WholeShadersIn(const fs::path& folder, Problems& problems) {
    std::set<std::string> shaders, included, mistakes;
    for (const fs::directory_entry& file : fs::directory_iterator(folder)) {
        try {
            const ShaderSource source(file);
            for (const fs::path& include : source.Includes()) included.insert(include.stem().string());
            shaders.insert(file.path().stem().string());
        } catch (const std::runtime_error& mistake) {
            mistakes.insert(mistake.what());
        }
    }
    for (const std::string& mistake : mistakes) problems.Add("shaders", "", "", "{}", mistake);
    if (!mistakes.empty()) return {};
    std::erase_if(shaders, [&](const std::string& name) { return included.contains(name); });
    shaders.insert(std::begin(NamedShaders), std::end(NamedShaders));
    return shaders;
}

// Compiles the shaders. Without a graphics driver, it only checks their includes.
void TryShaders(const fs::path& folder, Problems& problems) {
    const std::set<std::string> shaders = WholeShadersIn(folder, problems);
    const auto screen = OpenOffScreen(1, 1);
    if (!screen) return;
    std::set<std::string> mistakes;  // Each is reported once, even if several shaders include the faulty file.
    for (const std::string& name : shaders) {
        try {
            CompileShader(ShaderSource(folder / (name + ".glsl")), nullptr);
        } catch (const std::runtime_error& mistake) {
            if (mistakes.insert(mistake.what()).second) problems.Add(name + ".glsl", "", "", "{}", mistake.what());
        }
    }
}

}  // namespace

std::vector<std::string> TryContent(const fs::path& data) {
    Problems problems;
    TryShaders(data / "shaders", problems);

    Screen screen(1280, 720);
    const ManualTime time;
    const TemporaryFolder persistent;
    App app({data, persistent.Path()}, screen, time);
    StartView(app);
    StartMeta(app);
    StartDevTools(app);
    FindNamedLooks(app, problems);
    if (problems.Lines().empty()) TryTemplates(app, problems);
    if (problems.Lines().empty()) FindWeathers(app, problems);
    return problems.Lines();
}
