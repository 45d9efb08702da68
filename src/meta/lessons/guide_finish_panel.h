#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/lessons/levels/lesson_level.h"
#include "view/ui/framework/screens/panel_base.h"

// The last words of a lesson. A tap opens the next lesson, the same one again or the menu.
class GuideFinishPanel : public PanelBase {
public:
    Ref<Label> text;
    Ref<Image> portrait;

    void Init(const GuideFinishArg& end);
    void OnClick();

    RECORD_OF_BASE(GuideFinishPanel, PanelBase, text, portrait)
    HANDLERS(GuideFinishPanel, OnClick)

private:
    Task<> Leave();
    Task<bool> ClaimReward() const;  // False if the claim got no answer.
    void GoOn();

    GuideFinishArg _end;
    bool _isLeaving = false;
};
