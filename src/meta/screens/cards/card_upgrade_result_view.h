/*
 * Declares the view that shows what an upgrade changed, measured from the level passed to Show.
 */
#pragma once

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/player/assets/item_data.h"
#include "view/ui/framework/screens/eui_base_view.h"

class CardUpgradeResultView : public EUIBaseView {
public:
    Ref<Object> UICamHolder;
    Ref<Label> LevelText, CardNameText, QualityText;
    Ref<Image> CardIcon;
    /* Show destroys the children of both before it adds new rows, so keep nothing permanent inside
       them. */
    Ref<Object> ItemHolder, SkillHolder;

    void Show(const UserCardItemData& cardItem, int beforeLevel);

    RECORD_OF_BASE(CardUpgradeResultView, EUIBaseView, UICamHolder, LevelText, CardNameText, QualityText, CardIcon,
                   ItemHolder, SkillHolder)

private:
    void OnClose() override;
};
