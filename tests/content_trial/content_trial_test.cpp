/*
 * Checks that TryContent names what is wrong with a folder of game data. Each test copies the
 * packed data to a temporary folder, spoils something there and compares the reported problems
 * with a pattern. The packed data itself stays untouched.
 */
#include "try_content/content_trial.h"

#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/files/temporary_folder.h"
#include "sim/core/consts.h"
#include "sim/data/tables/config_file.h"

namespace content_trial_test {

using testing::ContainsRegex;

TEST(ContentTrial, NamesWhatTheGameWouldStumbleOver) {
    // `sound` is plain text that must occur in the file, while `problem` is a regular expression.
    const struct {
        std::string file, sound, spoiled, problem;
    } cases[] = {
        {"Prefabs/Weather/tornado.json", "WindRadius", "WindRadios",
         "Weather/tornado.json:5:.*unknown field WindRadios"},
        {"Prefabs/Weather/tornado.json", "TornadoField", "TornadoFeld", "component TornadoFeld"},
        {"Prefabs/Weather/tornado.json", R"({ "key": "vfx_whirl" })", R"({ "key": "vfx_wirl" })",
         "tornado.json: No such particle effect: vfx_wirl"},
        {"Prefabs/Weather/falling_ember.json", R"({ "name": "trail",)", R"({ "name": "trail", "Haze": {},)",
         "falling_ember.json: .*WeatherBase above"},
        {"Prefabs/Canvases/MenuCanvas.json", "mail_panel", "mial_panel", "MenuCanvas.json: .* mial_panel is missing"},
        {"Effects.json", "building_removed", "building_remved", "effects, building_removed: is missing"},
        {"shaders/surface.glsl", "#include \"view.glsl\"", "#include \"veiw.glsl\"",
         "surface.glsl:[0-9]+: veiw.glsl is missing"},
        {"shaders/wave.glsl", "float Wave", "#include \"wave.glsl\"\nfloat Wave",
         "wave.glsl:2: wave.glsl includes itself"},
        {"shaders/wave.glsl", "fract(", "frakt(", "wave.glsl:3: .*frakt"},
    };
    const TemporaryFolder data;
    std::filesystem::copy(PackedDataFolder(), data.Path(), std::filesystem::copy_options::recursive);
    for (const auto& [file, sound, spoiled, problem] : cases) {
        const std::string text = ReadFile(data / file).value();
        // Only the first occurrence is spoiled. If `sound` is not in the file, replace throws, so
        // an outdated case cannot pass unnoticed.
        WriteFile(data / file, std::string(text).replace(text.find(sound), sound.size(), spoiled));
        // Exactly one problem may be reported: neither follow-up errors nor traces of the case
        // before.
        EXPECT_THAT(TryContent(data.Path()), testing::ElementsAre(ContainsRegex(problem)));
        // Puts the file back, as the next case uses the same copy.
        WriteFile(data / file, text);
    }
}

TEST(ContentTrial, NamesAWeatherThatCannotBeShown) {
    const TemporaryFolder data;
    std::filesystem::copy(PackedDataFolder(), data.Path(), std::filesystem::copy_options::recursive);
    ConfigFile tables = ReadConfigFile(data / Consts::CommonConfigName);
    // A reference into `tables`, so the change below is part of what WriteConfigFile writes.
    std::string& rows = std::ranges::find(tables.config_list, "weather_config", &ConfigUnit::config_key)->content;
    rows.replace(rows.find("snow"), 4, "hail");
    WriteConfigFile(data / Consts::CommonConfigName, tables);
    EXPECT_THAT(TryContent(data.Path()), testing::ElementsAre(ContainsRegex("hail.*names no template")));
}

TEST(ContentTrial, NamesTheMapThatAMatchMisses) {
    const TemporaryFolder data;
    std::filesystem::copy(PackedDataFolder(), data.Path(), std::filesystem::copy_options::recursive);
    ConfigFile tables = ReadConfigFile(data / Consts::CommonConfigName);
    std::ranges::find(tables.config_list, "map_config", &ConfigUnit::config_key)->content = R"({"content":[]})";
    WriteConfigFile(data / Consts::CommonConfigName, tables);
    // Contains rather than ElementsAre, because an empty map table may bring further problems.
    EXPECT_THAT(TryContent(data.Path()), testing::Contains(ContainsRegex("row 0 of map_config")));
}

}  // namespace content_trial_test
