#pragma once

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"

// Lets the player choose the leader of his next match.
class HeroSelectionComponent : public Component {
public:
    Ref<Object> ChangeHeroBtnHolder;
    Ref<Button> ChangeHeroBtn, ChangeHeroLeftBtn, ChangeHeroRightBtn, HeroInfoBtn;
    Ref<Image> HeroImg;
    Ref<Label> HeroNameText, CardLevelText;

    void ShowHeroById(int heroId);
    void SetEnableSelectHero(bool enabled) { ChangeHeroBtnHolder->SetActive(enabled); }

    void OnClickHeroChange();
    void OnClickHeroInfoBtn();
    void OnClickChangeHeroLeft() { Step(-1); }
    void OnClickChangeHeroRight() { Step(1); }

    RECORD(HeroSelectionComponent, ChangeHeroBtnHolder, ChangeHeroBtn, ChangeHeroLeftBtn, ChangeHeroRightBtn,
           HeroInfoBtn, HeroImg, HeroNameText, CardLevelText)

private:
    void Created() override;
    void OnSelectedHeroChanged();
    void Step(int distance);

    int _heroId = 0;
};
