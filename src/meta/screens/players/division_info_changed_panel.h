#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/backend/division_messages.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Shows the player's division after the end of a ranking period. RankRewardPanel shows the rewards later.
class DivisionInfoChangedPanel : public EUIBasePanel {
public:
    Ref<Image> divisionIcon;
    Ref<Label> divisionName, divisionScoreChangedText;

    void Init(int changedDivisionScore, const CheckDivisionRewardResponse& rewardResponse);

    RECORD_OF_BASE(DivisionInfoChangedPanel, EUIBasePanel, divisionIcon, divisionName, divisionScoreChangedText)
};
