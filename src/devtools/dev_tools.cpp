/*
 * Registers the components of the tools and opens one of them over a match. StartDevTools has to
 * run before a tool's template is instantiated, because the template needs the component types.
 * OpenDevTool checks the name and leaves an OpenedDevTool in the app's scope, which waits for
 * loaded scenes. A match scene gets the tool on its canvas and a restart at its end; the restart
 * loads the match scene again, and so leads back to the same listener.
 */
#include "devtools/dev_tools.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <stdexcept>

#include "devtools/debug_drag_spawn_enemy.h"
#include "devtools/map_editor.h"
#include "devtools/match_record_tool.h"
#include "devtools/particle_test_tool.h"
#include "devtools/program_animation_test.h"
#include "devtools/real_name_debug.h"
#include "devtools/scene_tests.h"
#include "devtools/snow_wet_test.h"
#include "devtools/weather_editor_controller.h"
#include "engine/motion/tweens.h"
#include "engine/object/scenes.h"
#include "engine/template/register_all.h"
#include "engine/template/templates.h"
#include "meta/windows/realname/real_name_program.h"
#include "online/loading/loading_manager.h"
#include "online/platform/kit/common_ui_util.h"
#include "sim/building/building_events.h"
#include "view/scenes/match_runner.h"
#include "view/scenes/match_scene.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/widgets/hints/hint_view.h"

namespace {

constexpr char ToolFolder[] = "Prefabs/UI/Tools";
constexpr std::string_view ToolPrefix = "tool_";  // Every template name in ToolFolder begins with it.

// Gives the names as OpenDevTool takes them: "tool_abc" becomes "abc". The prefix is cut by its
// length without being compared, so a template with another beginning would get a wrong name.
std::vector<std::string> DevToolNames(const Scope& app) {
    std::vector<std::string> names;
    for (const std::string& key : app.Need<Templates>().NamesIn(ToolFolder))
        names.push_back(key.substr(ToolPrefix.size()));
    return names;
}

// Starts the match again once it is won or lost, because a tool needs a running match.
void RestartAtTheEnd(Scope& app, Scope& match) {
    match.Need<EventBus>().Listen<ON_GAME_OVER>(match, [&app, &match](const GameOverArg&) {
        constexpr float SecondsToRead = 4;
        HintView::ShowHint(match, "对局结束，即将重新开始");
        match.Need<Tweens>()
            .After(match, SecondsToRead,
                   [&app, &match] {
                       // Hands the script of this match to the app's scope, where it outlasts the
                       // scene that is about to be replaced.
                       if (const auto* shown = match.Find<DemonstrationScript>())
                           app.Get<NextDemonstration>().script = *shown;
                       // The next match gets the setup of the one that has ended. It must be
                       // prepared before Load asks for the scene.
                       app.Need<LoadingManager>().SetPreparedMatch(
                           {.setup = match.Need<HostedMatch>().match.Need<MatchSetup>()});
                       app.Need<Scenes>().Load(MatchSceneName);
                   })
            .Unscaled();
    });
}

// Opens the tool when the match is loaded, and quits the app when another scene follows.
struct OpenedDevTool : Owner {
    OpenedDevTool(Scope& app, const std::string& key) {
        // The key is captured by value, because the string given to the constructor is a temporary
        // of OpenDevTool, while the listener runs later.
        app.Need<EventBus>().Listen<ON_SCENE_LOADED>(*this, [&app, key](const SceneLoadedArg& scene) {
            if (scene.name != MatchSceneName) return app.Get<CommonUiUtil>().ApplicationQuit.Raise();
            // Puts the tool above most of the HUD, but below the panels that open over the HUD.
            Object& canvas = CanvasUtil::GameCanvas(app)->GetObject();
            // Read before the tool joins the canvas, so that the index is the one "cover" has
            // without it.
            const int place = canvas.FindWithin("cover")->SiblingIndex();
            const Ref<Object> tool = app.Need<Templates>().Instantiate(key, canvas);
            tool->SetSiblingIndex(place);
            // Every loaded match has a scope of its own, so the restart is set up anew each time,
            // with the scope of the scene just loaded.
            RestartAtTheEnd(app, app.Need<Scenes>().Root().GetScope());
            if (tool->Get<RealNameDebug>()) app.Get<RealNameProgram>().Start("");  // Usually a sign-in starts it.
        });
    }
};

}  // namespace

void StartDevTools(Scope& app) {
    RegisterAll<DebugDragSpawnEnemy, EnemyShelf, GrassTestScene, LogChildCount, MapEditor, MapEditorRenderImage,
                MapEditorResourceRemoveSystem, MatchRecordTool, ParticleTestTool, ProgramAnimationTestAuthoring,
                ProgramAnimationTestSystem, RealNameDebug, SnowWetTest, UITestPanel, WeaponTest,
                WeatherEditorController>(app.Need<ComponentTypes>(), app.Need<Handlers>());
    app.Get<RealNameProgram>().OpenDebugWindow.Listen(app, [&app] { RealNameDebug::OpenOverTheGame(app); });
}

void OpenDevTool(Scope& app, std::string_view name) {
    const std::vector<std::string> names = DevToolNames(app);
    // Checked at once, so a mistyped name fails here with a list of the valid ones, and not later
    // when a match is loaded.
    if (std::ranges::find(names, name) == names.end())
        throw std::invalid_argument(fmt::format("there is no tool {}, but: {}", name, fmt::join(names, ", ")));
    // Puts back the prefix that DevToolNames has cut off, since the templates are stored under
    // their full names.
    app.Make<OpenedDevTool>(app, fmt::format("{}{}", ToolPrefix, name));
}
