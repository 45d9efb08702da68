#include "meta/screens/rewards/reward_fly_view.h"

#include <utility>

#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "view/resources/prefab_manager.h"
#include "view/sound/audio_manager.h"
#include "view/texts/descriptions.h"
#include "view/ui/widgets/items/item_texts.h"
#include "view/ui/widgets/preview/item_preview.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

void RewardFlyView::Init(RewardFlyViewShowParam reward) {
    _reward = std::move(reward);
    const auto [id, count] = _reward.ItemData;
    SkipButton->GetObject().SetActive(bool(_reward.OnSkip));
    NameText->SetText(NameOfItem(GetScope(), id));
    CountText->SetText("+" + std::to_string(count));
    DescText->SetText(DescriptionOfItem(GetScope(), id));
    if (const ItemConfig* item = GetScope().Need<Configurator>().Get<ItemConfig>().At(id))
        QualityText->SetText(Descriptions(GetScope()).GetQualityNameColored(int(item->quality)));
    IconImg->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(id));
    auto& preview = *UICamaraControllerRenderTexture::Instantiate("model_preview", *UICamHolder);
    const bool hasModel = ShowItem(preview, id);
    UICamHolder->SetActive(hasModel);
    IconImg->GetObject().SetActive(!hasModel);
    GetScope().Need<AudioManager>().Play("sfx_got_cards");
}

// The next one may come before its requester hears of it.
void RewardFlyView::OnClick() {
    if (IsClosed()) return;
    const auto told = _reward.OnBeforeDie;
    Close();
    if (told) told();
}

void RewardFlyView::OnClickSkip() {
    const auto told = _reward.OnSkip;
    GetObject().Destroy();
    if (told) told();
}

void RewardFlyView::OnParentDestroy() {
    if (_reward.OnEnd) _reward.OnEnd();
}
