/*
 * Covers the change from the prologue's match to the first lesson's. Created takes a picture of
 * the running match, and Started fades it in and then opens guide map 1. When the new match scene
 * has loaded, RollBack counts the days down, fades the cover out and destroys the panel. The panel
 * must therefore outlive the scene in which it was made. The new match's guide stays locked until
 * the end.
 */
#include "meta/lessons/guide_intro_finish_panel.h"

#include <fmt/format.h>

#include "engine/app/app.h"
#include "engine/files/preferences.h"
#include "engine/motion/tweens.h"
#include "engine/object/scenes.h"
#include "engine/screen/renderer.h"
#include "engine/ui/core/ui_tweens.h"
#include "meta/lessons/lesson_roads.h"
#include "meta/roads/game_scene_born_anim.h"
#include "online/loading/loading_manager.h"
#include "online/player/guide_progress.h"
#include "view/guide/guide_system.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/transitions/intro_look.h"

void GuideIntroFinishPanel::Created() {
    // All three start transparent, so the picture taken below does not contain the panel itself.
    dayCanvasGroup->alpha = 0;
    vignetteImage->SetAlpha(0);
    rawImage->SetAlpha(0);
    auto& events = GetScope().Need<EventBus>();
    events.Listen<ON_FRAME_DRAWN>(*this, [this, &events] {
        rawImage->texture = std::make_shared<Texture>(GetScope().Need<Renderer>().Picture());
        // One picture is enough: without this, each drawn frame would replace it.
        events.Erase<ON_FRAME_DRAWN>(*this);
    });
}

void GuideIntroFinishPanel::Started() {
    constexpr float FreezeTime = 1, OpeningDelay = 4;
    Scope& app = GetScope();
    // LessonRoads::LeaveStart picks the map by this number, so with 1 it opens the map after the
    // prologue.
    SetGuideProgress(app, 1);
    app.Need<IntroLook>() = {.ShowCloud = false, .ShowDay = false};  // This panel shows the days.
    app.Need<Preferences>().SetFloat(GameSceneBornAnim::DelayKey, OpeningDelay);
    app.Need<AudioManager>().StopBgm(0.5f);
    UiTweens::Fade(*vignetteImage, 1, FreezeTime);
    // The next map is opened only when the fade is complete, because GoStraightToGuideMap shows no
    // loading scene of its own.
    UiTweens::Fade(*rawImage, 0.5f, FreezeTime).OnComplete([&app] { app.Need<LessonRoads>().GoStraightToGuideMap(1); });
    app.Need<EventBus>().Listen<ON_SCENE_LOADED>(*this, [this](const SceneLoadedArg& scene) {
        if (scene.name != MatchSceneName) return GetObject().Destroy();  // Another scene has opened instead.
        RollBack(GetScope().Need<Scenes>().Root().GetScope());
    });
}

// Counts the shown day back to 1 while the new match appears. The match's lesson begins afterwards.
void GuideIntroFinishPanel::RollBack(Scope& match) {
    constexpr int LastDay = 91;
    constexpr float RollTime = 5;
    // Undone by `goOn` at the end of this method.
    match.Get<GuideSystem>().LockGuideStep.SetLocked(true);
    auto& tweens = GetScope().Need<Tweens>();
    const auto at = [&](float seconds, std::function<void()> call) {
        tweens.After(*this, seconds, std::move(call)).Unscaled();
    };
    at(1, [this] { GetScope().Need<AudioManager>().Play("guide_finish_rewind_trigger"); });
    at(1.5f, [this] { ps->Play(); });
    at(4, [this] { ps->Stop(); });
    UiTweens::Fade(*dayCanvasGroup, 1, 0.5f).Delay(1);
    const auto showDay = [this](int day) { dayText->SetKey("第{0}天", {fmt::format("{}", day)}); };
    // Starts after 1 second and runs for 5, so day 1 is reached at second 6. The text then fades
    // for 0.5 seconds, and the picture and vignette (2 + 4.5) also end at 6.5, which is `End`.
    // Change these numbers together.
    tweens.Run(*this, LastDay, 1, RollTime, showDay).Delay(1).Eased(dayTextRollingCurve).Unscaled();
    UiTweens::Fade(*rawImage, 0, 4.5f).Delay(2);
    UiTweens::Fade(*vignetteImage, 0, 4.5f).Delay(2);
    UiTweens::Fade(*dayCanvasGroup, 0, 0.5f).Delay(6);
    constexpr float End = 6.5f;
    at(End, [this] {
        GetScope().Need<Preferences>().SetFloat(GameSceneBornAnim::DelayKey, 0);  // The next match opens without delay.
        GetObject().Destroy();
    });
    const auto goOn = [&match] { match.Get<GuideSystem>().LockGuideStep.SetLocked(false); };
    // Tied to the match and not to this panel, which is destroyed at the same moment. Otherwise
    // the guide could stay locked.
    tweens.After(match, End, goOn).Unscaled();
}
