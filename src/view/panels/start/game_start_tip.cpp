#include "view/panels/start/game_start_tip.h"

#include <utility>

#include "engine/template/templates.h"
#include "engine/ui/core/ui_tweens.h"
#include "sim/map/map_controller.h"
#include "sim/match/match_view.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/camera/camera_events.h"

void GameStartTip::Show(Scope& scene) {
    auto& match = scene.Need<MatchView>();
    const TileIndex headquarter = match.Read<MapController>().GetMapCenter();
    const CameraFocusOnPositionArg focus = {.Position = MapAlgorithms::GetTilePositionByTileIndex(headquarter)};
    scene.Need<EventBus>().Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);

    Object& canvas = CanvasUtil::GameCanvas(scene)->GetObject();
    scene.Need<Templates>().Instantiate("game_start_tip", canvas)->Get<GameStartTip>()->Init([&match] {
        match.StartGame();
    });
}

void GameStartTip::Init(std::function<void()> onComplete) {
    GetObject().Get<UIAnimation>()->DoBornAnimation().OnComplete([this, onComplete = std::move(onComplete)] {
        if (onComplete) onComplete();
        GetObject().Destroy();
    });
}

Tween GameStartTipAnimation::DoBornAnimation() {
    constexpr float DropSeconds = 0.2f, StaySeconds = 0.4f, FadeSeconds = 0.2f;
    const TweenSequence words = NewSequence();
    for (const Ref<Label>& text : TextList) {
        text->GetObject().SetLocalScale({});
        words.Call([this, text] {
            text->GetObject().SetLocalScale({3, 3, 3});
            GetScope().Need<AudioManager>().Play("sfx_game_start_drum_light");
        });
        words.Append(UiTweens::Scale(text->GetRectTransform(), 1, DropSeconds).Eased(EaseKind::OutCubic));
        words.Interval(StaySeconds).Append(UiTweens::Fade(*text, 0, FadeSeconds));
    }
    return words;
}
