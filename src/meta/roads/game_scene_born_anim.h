#pragma once

#include <functional>

#include "engine/motion/tweens.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/widgets/canvas_particles.h"

class CameraHolder;
class MatchView;

// The opening animation of a match.
class GameSceneBornAnim : public Component {
public:
    // The preference with the seconds to wait before the animation begins.
    static constexpr std::string_view DelayKey = "DELAY_BEFORE_BORN";

    static void Create(Scope& scene);

    std::function<void()> OnComplete;

    void Play(float delay);

    RECORD(GameSceneBornAnim, _autoPlayOnStart, _uiParticle, _rootCanvasGroup, _cloudBg, _topEdgeImg, _bottomEdgeImg,
           _dayBg, _dayText, _buffCanvasGroup, _leaderBuffHolder)

private:
    void Created() override;
    void Started() override;
    bool IsReturn() const;
    void ShowAtOnce();

    void ShowLeaderBuffs();
    TweenSequence ShowDay();
    Tween MoveView(float from, float to, float seconds, EaseKind ease);
    Tween GradePicture(float seconds);
    void Finish();
    void OfferStart();

    CanvasGroup& MainCanvasGroup() const;

    bool _autoPlayOnStart = true;
    Ref<CanvasParticles> _uiParticle;
    Ref<CanvasGroup> _rootCanvasGroup, _buffCanvasGroup;
    Ref<Image> _cloudBg, _topEdgeImg, _bottomEdgeImg, _dayBg;
    Ref<Label> _dayText;
    Ref<Object> _leaderBuffHolder;

    float _camDefaultDistance = 0;
    bool _hasBuffs = false;
};
