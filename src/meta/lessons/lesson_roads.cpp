/*
 * Opens the maps that teach the game and watches them while they are played. DescribeGuideMap
 * tells the LoadingManager which map comes next. GoToGuideMap then goes through the loading scene,
 * while GoStraightToGuideMap prepares the match in place. Each time a match scene loads,
 * FollowLesson attaches listeners that show the right panel at the end of the intro or guide.
 * Guide maps count from the prologue, story maps from the lesson after it, so a story index is one
 * lower.
 */
#include "meta/lessons/lesson_roads.h"

#include <array>

#include "engine/base/log.h"
#include "engine/motion/tweens.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "meta/lessons/guide_finish_panel.h"
#include "meta/lessons/lesson_rewards.h"
#include "meta/roads/loading_steps.h"
#include "online/loading/loading_manager.h"
#include "online/player/guide_progress.h"
#include "sim/data/rows/map_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/lessons/levels/lesson_level.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/framework/transitions/intro_look.h"

namespace {

// The guides of a new player's maps, in order. The first map is a prologue.
constexpr std::array<std::string_view, GuideMapCount> FirstGuides = {"guide_level_intro", "guide_level_1",
                                                                     "guide_level_2"};

LoadSceneGameData StoryMap(int mapId, int storyMap) {
    return {.MapType = GameMapType::StoryMap, .MapId = mapId, .TypedMapId = storyMap};
}

}  // namespace

LessonRoads::LessonRoads(Scope& app) : _app(app) {
    // Listens for as long as this object lives, so every match scene is followed, however it was
    // opened.
    app.Need<EventBus>().Listen<ON_SCENE_LOADED>(*this, [this](const SceneLoadedArg& scene) {
        if (scene.name == MatchSceneName) FollowLesson(_app.Need<Scenes>().Root().GetScope());
    });
}

void LessonRoads::LeaveStart() {
    const int guideMap = GuideProgress(_app);
    // Comes before the scene check, so rewards are claimed even if the player has already left the
    // start scene.
    ClaimMissedRewards(guideMap);
    if (_app.Need<Scenes>().Name() != StartSceneName) return;  // The player has left the start scene already.
    guideMap == GuideDone ? _app.Need<Scenes>().Load(MenuSceneName) : GoToGuideMap(guideMap);
}

// Claims all waiting rewards, and those of guide lessons that the player passed on another device.
void LessonRoads::ClaimMissedRewards(int guideMap) {
    auto* rewards = LessonRewards::Of(_app);
    if (!rewards) return;
    // The prologue has no reward, hence the subtraction. With guide map 2 next, one lesson is
    // passed and story map 0 is noted. Guide maps 0 and 1 give -1 and 0, so the loop does nothing.
    const int passed = guideMap == GuideDone ? GuideMapCount - 1 : guideMap - 1;
    // Earn ignores maps that the story already lists as Passed, so repeating this at each start
    // adds no notes for them.
    for (int map = 0; map < passed; ++map) rewards->Earn(map);
    rewards->ClaimAll();
}

void LessonRoads::DescribeGuideMap(int guideMap) {
    // Throws std::out_of_range for an index outside the array. A negative index becomes a huge
    // size_t and throws too.
    const std::string_view guide = FirstGuides.at(size_t(guideMap));
    const auto& maps = _app.Need<Configurator>().Get<MapConfig>().Rows();
    const auto map = std::ranges::find(maps, guide, &MapConfig::guide);
    if (map == maps.end()) throw AbsentError("a map with " + std::string(guide));
    // The prologue, guide map 0, gets story map -1, and guide map 1 gets story map 0. Code that
    // handles rewards tests for a negative index to leave the prologue out.
    _app.Need<LoadingManager>().SetSceneGameData(StoryMap(map->id, guideMap - 1));
    if (guideMap == 0) _app.Need<IntroLook>().ShowDay = false;  // The guide begins by telling the day.
}

void LessonRoads::GoToGuideMap(int guideMap) {
    DescribeGuideMap(guideMap);
    _app.Need<LoadingManager>().LoadGameScene(GameSavePathType::Normal, {});
}

Task<> LessonRoads::GoStraightToGuideMap(int guideMap) {
    DescribeGuideMap(guideMap);
    // Lives in the coroutine's frame during the await and, being declared before `loading`, is
    // destroyed after it.
    PreparedMatch match;
    LoadingContext loading(MatchLoadingSteps(*this, _app, match));
    const auto goTo = [this](const char* scene) {
        // True for any scene other than a match. The player may have left during the await, and
        // must not be pulled out of the scene he is in now.
        const bool hasSignedOut = _app.Need<Scenes>().Name() != MatchSceneName;
        if (!hasSignedOut) _app.Need<Scenes>().Load(scene);
    };
    try {
        co_await loading.Start();
        goTo(MatchSceneName);
    } catch (const std::exception&) {
        LogFailure("The next guide map cannot begin", std::current_exception());
        goTo(LoadingSceneName);  // The loading scene tries again, or leads to the menu.
    }
}

void LessonRoads::GoToLesson(int storyMap) {
    // The map comes from the story table here, not from a guide's name, so lessons beyond the
    // first guides can be opened too.
    const StoryMapConfig* lesson = _app.Need<Configurator>().Get<StoryMapConfig>().At(storyMap);
    if (!lesson) throw AbsentError("a story map " + std::to_string(storyMap));
    _app.Need<LoadingManager>().SetSceneGameData(StoryMap(lesson->map_id, storyMap));
    _app.Need<LoadingManager>().LoadGameScene(GameSavePathType::Normal, {});
}

void LessonRoads::FollowLesson(Scope& match) {
    constexpr float Silence = 1;
    auto& events = match.Need<EventBus>();
    events.Listen<ON_INTRO_FINISHED>(match, [this] {
        // The kept canvas is used because the panel has to stay on screen while the next match
        // scene replaces this one.
        _app.Need<Templates>().Instantiate("guide_intro_finish_panel", _app.Need<EUIViewManager>().KeptCanvas());
    });
    events.Listen<ON_GUIDE_FINISHED>(match, [&match](const GuideFinishArg& end) {
        auto* rewards = LessonRewards::Of(match);
        const int lesson = match.Need<LoadingManager>().CurrentTypedMapId();
        // Noted before the panel appears, so the reward is not lost if the player quits without
        // tapping.
        if (rewards && end.hasPassed && lesson >= 0) rewards->Earn(lesson);
        // `end` is copied into the call, since the listener's argument may be gone when the timer
        // fires a second later.
        match.Need<Tweens>()
            .After(match, Silence,
                   [&match, end] { match.Need<PanelSystem>().Show<GuideFinishPanel>("guide_finish_panel", end); })
            .Unscaled();
    });
}
