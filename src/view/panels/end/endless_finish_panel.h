#pragma once

#include "online/player/results/match_records.h"
#include "view/panels/end/game_over_content_item.h"
#include "view/ui/framework/screens/panel_base.h"

// The end of a won level of an endless run, with the coins that it brings.
class EndlessFinishPanel : public PanelBase {
public:
    Ref<Label> TitleText;
    Ref<Image> HeroImg;
    Ref<Object> ScoreContentHolder;
    Ref<GameOverContentItem> TotalCoinItem;

    Task<> Init();
    void ShowCoinPanel(const EndlessLevelCoins& coins);
    void OnClickContinue();

    RECORD_OF_BASE(EndlessFinishPanel, PanelBase, TitleText, HeroImg, ScoreContentHolder, TotalCoinItem)
    HANDLERS(EndlessFinishPanel, OnClickContinue)

private:
    void OnAwake() override;
    void AddLine(std::string_view title, int coins);
};
