/*
 * Fills the introduction panel from one config row, whose key completes the names of the picture,
 * title and description.
 */
#include "view/panels/dialogs/system_intro_panel.h"

#include "sim/data/rows/tableless_rows.h"
#include "view/resources/prefab_manager.h"

void SystemIntroPanel::Init(const SystemIntroConfig& intro) {
    image->SetSprite(GetScope().Need<PrefabManager>().GetCommonIconSprite("system_intro_image_" + intro.key));
    title->SetKey("system_intro_name_" + intro.key);
    desc->SetKey("system_intro_desc_" + intro.key);
}
