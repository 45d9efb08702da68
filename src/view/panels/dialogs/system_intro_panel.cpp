#include "view/panels/dialogs/system_intro_panel.h"

#include "sim/data/localization.h"
#include "sim/data/rows/tableless_rows.h"
#include "view/resources/prefab_manager.h"

void SystemIntroPanel::Init(const SystemIntroConfig& intro) {
    const auto& texts = GetScope().Need<Localization>();
    image->SetSprite(GetScope().Need<PrefabManager>().GetCommonIconSprite("system_intro_image_" + intro.key));
    title->SetText(texts.GetLocalizedStr("system_intro_name_" + intro.key));
    desc->SetText(texts.GetLocalizedStr("system_intro_desc_" + intro.key));
}
