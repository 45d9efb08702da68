/*
 * Shows the closing words of a lesson and, on the first tap, settles the reward and moves on. Init
 * fills the panel, OnClick starts Leave, and Leave awaits ClaimReward if the lesson was passed.
 * While the guide is unfinished, GoOn then plays an animation and opens the next map. Otherwise
 * the story is fetched again and the game process is left.
 */
#include "meta/lessons/guide_finish_panel.h"

#include "engine/motion/tweens.h"
#include "meta/lessons/lesson_rewards.h"
#include "meta/lessons/lesson_roads.h"
#include "online/loading/loading_manager.h"
#include "online/player/guide_progress.h"
#include "online/player/match_player.h"
#include "online/player/story/game_map_manager.h"
#include "view/panels/settings/internal_settings_panel.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"

void GuideFinishPanel::Init(const GuideFinishArg& end) {
    _end = end;
    GetScope().Need<AudioManager>().Play("dub_" + end.localizationKey);
    text->SetKey(end.localizationKey);
    if (!end.hasPassed) portrait->SetSprite("guide_portrait_worried");
}

void GuideFinishPanel::OnClick() {
    // The exchange returns the old value, so one tap starts Leave. The flag is never reset: later
    // taps do nothing, even during the claim or the closing animation.
    if (!std::exchange(_isLeaving, true)) Leave();
}

// Claims the reward of a passed lesson before leaving.
Task<> GuideFinishPanel::Leave() {
    // The panel can be destroyed during an await, so `self` is tested after each one before
    // members are used.
    const Ref<GuideFinishPanel> self = *this;
    const UILoadingScope loading(GetScope(), 10);
    // A failed lesson has nothing to claim and counts as answered.
    const bool isAnswered = !_end.hasPassed || co_await ClaimReward();
    if (!self) co_return;
    if (GuideProgress(GetScope()) != GuideDone) co_return GoOn();
    auto* story = PlayerScope(GetScope()).Find<GameMapManager>();
    if (story && isAnswered) co_await story->FetchDataFromServer();
    if (self) InternalSettingsPanel::ExecuteExitGameProcess(GetScope());
}

Task<bool> GuideFinishPanel::ClaimReward() const {
    auto* rewards = LessonRewards::Of(GetScope());
    auto& loading = GetScope().Need<LoadingManager>();
    const int map = loading.CurrentTypedMapId();
    if (!rewards || map < 0) co_return true;
    // Stands for "no answer", so the result is false if Claim throws AbsentError.
    ErrorKind answer = ErrorKind::TEMPORARY_UNAVAILABLE;
    try {
        answer = co_await rewards->Claim(map);
    } catch (const AbsentError&) {  // The player has signed out. He gets the reward when he returns.
    }
    // For map 3 this gives "StoryMapPanel/3/PlayRewards" after a success and "StoryMapPanel/3/"
    // after any other answer.
    loading.MenuRedirect = fmt::format("StoryMapPanel/{}/{}", map, answer == ErrorKind::SUCCESS ? "PlayRewards" : "");
    co_return answer != ErrorKind::TEMPORARY_UNAVAILABLE;
}

void GuideFinishPanel::GoOn() {
    const bool isLastGuide = _end.mapId == GuideFinishArg::NoMap;
    isLastGuide ? uiAnim->PlaySpecialAnimation2() : uiAnim->PlaySpecialAnimation1();
    const auto leave = [this, isLastGuide] {
        if (isLastGuide)
            InternalSettingsPanel::ExecuteExitGameProcess(GetScope());
        else
            GetScope().Need<LessonRoads>().GoStraightToGuideMap(_end.mapId);
    };
    GetScope().Need<Tweens>().After(*this, uiAnim->destroyDelayTime, leave).Unscaled();
}
