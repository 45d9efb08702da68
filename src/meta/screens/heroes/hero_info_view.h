#pragma once

#include "engine/task/task.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/canvas_particles.h"
#include "view/ui/widgets/cards/card_grid_component.h"
#include "view/ui/widgets/money/price_button.h"
#include "view/ui/widgets/tabs/docker_button_group.h"

class HeroManager;
struct HeroConfig;

// A leader with his cards and his story.
class HeroInfoView : public EUIBaseView {
public:
    Ref<Image> HeroImage;
    Ref<Label> HeroNameText, CardCountText, DescriptionText, UnlockNeedText;
    Ref<Button> BuyBtn;
    Ref<PriceButton> UnlockBtn;
    Ref<Object> InfoContainer, BagContainer, TagHolder;
    Ref<CardGridComponent> HeroCardGrid;
    Ref<CanvasParticles> sparks;

    void Init(int heroId);

    void OnClickBuyHero();
    void OnClickActive();

    RECORD_OF_BASE(HeroInfoView, EUIBaseView, HeroImage, HeroNameText, CardCountText, DescriptionText, UnlockNeedText,
                   BuyBtn, UnlockBtn, InfoContainer, BagContainer, TagHolder, HeroCardGrid, sparks)
    HANDLERS(HeroInfoView, OnClickBuyHero, OnClickActive)

private:
    void OnAwake() override;
    void OnTagChanged(int index) const;
    void InitHeroCardGrid() const;
    void Refresh();
    void UpdateButtonState();
    void Welcome() const;
    bool ComesWithAttendance() const;
    Task<> Unlock();

    DockerButtonGroup _tabs;
    const HeroConfig* _hero = nullptr;
    bool _isAwaited = false;  // The hero was still locked when last shown.
};
