/*
 * Fills a button for a lab item and switches its look. Each special look is swapped against the
 * normal one: turning it on hides the normal background, and turning it off restores the normal
 * colours and background.
 */
#include "view/hud/building/lab_item_button.h"

#include "engine/ui/core/ui_tweens.h"
#include "sim/data/localization.h"
#include "sim/data/rows/progress_rows.h"
#include "view/resources/prefab_manager.h"
#include "view/texts/buff_descriptions.h"

void LabItemButton::InitByLabItemConfig(const LabItemConfig& config) {
    // The item must unlock at least one building, since the first one gives the title.
    titleText->SetText(GetScope().Need<Localization>().GetBuildingNameByKey(config.unlock_buildings.front()));
    icon->SetSprite(GetScope().Need<PrefabManager>().GetLabItemIconSprite(config.key));
    for (const LookOfItem* look : {&finished, &lacking, &disabled}) look->background->SetActive(false);
    Paint(normal);
    tabSelected->GetObject().SetActive(false);
}

void LabItemButton::SetSelected(bool selected) {
    tabSelected->GetObject().SetActive(selected);
    if (!selected) return;
    // Starting from empty lets the fill animation play again each time the button is selected.
    tabSelected->SetFillAmount(0);
    UiTweens::Fill(*tabSelected, 1, selectAnimTime);
}

void LabItemButton::Paint(const LookOfItem& look) {
    titleText->SetThemeColor(look.textColor);
    icon->SetThemeColor(look.iconColor);
}

void LabItemButton::Switch(const LookOfItem& look, bool on) {
    // SetInteractable passes the opposite of its argument: false becomes on, which shows the
    // disabled look.
    Paint(on ? look : normal);
    normal.background->SetActive(!on);
    look.background->SetActive(on);
}

void GameBuffDescription::Init(const GameBuffConfig& config) {
    text->SetText(BuffDescriptions(GetScope()).GetGameBuffDescriptionByConfig(config));
}
