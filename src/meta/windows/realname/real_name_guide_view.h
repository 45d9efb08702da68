#pragma once

#include "engine/ui/text/label.h"
#include "meta/windows/realname/vantor_real_name_ui_util.h"
#include "online/realname/records/real_name_config.h"

// The rules for minors, which everybody reads once on each device before he says who he is.
class RealNameGuideView : public RealNameQuestion {
public:
    // Nothing once they were read, unless they are always to be.
    static void ShowGuideView(Scope& app, bool NeedAlwaysGuide = false);

    void Init(const RealNameConfig& config);

    Ref<Label> ContentText;

    void OnClickConfirm();

    RECORD_OF_BASE(RealNameGuideView, RealNameQuestion, ContentText)
    HANDLERS(RealNameGuideView, OnClickConfirm)
};

// The age for which the game is made, and why.
class AgeAppropriateTips : public EUIBaseView {
public:
    static void ShowTipsView(Scope& app);

    Ref<Label> ContentText;

    RECORD_OF_BASE(AgeAppropriateTips, EUIBaseView, ContentText)

private:
    void OnAwake() override;
};
