#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/eui_base_view.h"

struct DivisionConfig;

class DivisionUnit : public Component {
public:
    Ref<Image> divisionIcon, bg;
    Ref<Label> divisionName, divisionScoreText;
    Ref<Object> currentDivisionIndicator;
    std::string currentDivisionColor;  // The name of a colour of the theme.

    void SetInfo(const DivisionConfig& config, bool isCurrent);

    RECORD(DivisionUnit, divisionIcon, bg, divisionName, divisionScoreText, currentDivisionIndicator,
           currentDivisionColor)
};

// Explains the ranking, the player's place in it, and what the next settlement will bring him.
class RankHelpPanel : public EUIBasePanel {
public:
    // The columns grow from `startHeight` to almost `endHeight`. The lowest division has the lowest column.
    float startHeight = 400, endHeight = 500;
    Ref<Object> divisionHolder;
    Ref<Label> currentRankText, currentScoreText, rankAddingText;

    RECORD_OF_BASE(RankHelpPanel, EUIBasePanel, startHeight, endHeight, divisionHolder, currentRankText,
                   currentScoreText, rankAddingText)

private:
    void OnAwake() override;
    void ShowPlace();
    void ShowDivisions(int currentDivision);
};
