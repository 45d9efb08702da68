#include "meta/screens/players/player_icon_select_tab.h"

#include "engine/motion/tweens.h"
#include "engine/ui/core/ui_tweens.h"
#include "view/resources/prefab_manager.h"

void PlayerIconSelectTab::Init(int index) {
    Icon->SetSprite(GetScope().Need<PrefabManager>().GetPlayerHeadIconSprite(index));
    SetSelected(false);
}

void PlayerIconSelectTab::SetSelected(bool selected) {
    Select->GetObject().SetActive(selected);
    GetScope().Need<Tweens>().Kill(*Select);
    UiTweens::Fill(*Select, selected ? 1 : 0, 0.15f).Eased(EaseKind::OutCubic);
}
