#pragma once

#include "engine/ui/text/label.h"
#include "meta/windows/realname/vantor_real_name_ui_util.h"
#include "online/realname/records/real_name_config.h"

// Shows the rules for minors once on each device, before the player is asked for his identity.
class RealNameGuideView : public RealNameQuestion {
public:
    // Does nothing if the rules were read before, unless `NeedAlwaysGuide` is set.
    static void ShowGuideView(Scope& app, bool NeedAlwaysGuide = false);

    void Init(const RealNameConfig& config);

    Ref<Label> ContentText;

    void OnClickConfirm();

    RECORD_OF_BASE(RealNameGuideView, RealNameQuestion, ContentText)
    HANDLERS(RealNameGuideView, OnClickConfirm)
};

// The game's age rating, and the reasons for it.
class AgeAppropriateTips : public EUIBaseView {
public:
    static void ShowTipsView(Scope& app);

    Ref<Label> ContentText;

    RECORD_OF_BASE(AgeAppropriateTips, EUIBaseView, ContentText)

private:
    void OnAwake() override;
};
