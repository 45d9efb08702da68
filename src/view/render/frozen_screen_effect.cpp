/*
 * Fades the image of its own object in when the match pauses and out when it resumes, starting
 * fully transparent.
 */
#include "view/render/frozen_screen_effect.h"

#include "engine/motion/tweens.h"
#include "engine/object/object.h"
#include "engine/ui/core/image.h"
#include "sim/core/game_timer.h"
#include "sim/core/match_setup.h"
#include "sim/match/match_view.h"

void FrozenScreenEffect::Created() {
    GetObject().Get<Image>()->SetAlpha(0);
    GetScope().Need<EventBus>().Listen<ON_GAMING_PAUSE_STATE_CHANGED>(
        *this, [this](const OnGamingPauseStateChangedArg& state) { OnPauseChanged(state.pause); });
}

void FrozenScreenEffect::OnPauseChanged(bool pause) {
    constexpr float FadeSeconds = 0.5f;
    auto& tweens = GetScope().Need<Tweens>();
    const Ref<Image> image = GetObject().Get<Image>();
    // The old fade ends before the new one starts from the current alpha, so a quick change of
    // pause neither jumps nor leaves two fades fighting.
    tweens.Kill(*image);
    if (GetScope().Need<MatchView>().Read<MatchSetup>().IsPlayedInRoom()) return;
    tweens
        .Run(*image, image->Alpha(), pause ? 1.0f : 0.0f, FadeSeconds, [image](float alpha) { image->SetAlpha(alpha); })
        .Unscaled();
}
