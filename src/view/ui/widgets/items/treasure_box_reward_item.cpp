#include "view/ui/widgets/items/treasure_box_reward_item.h"

#include "engine/ui/controls/button.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/sound/audio_manager.h"
#include "view/texts/time_texts.h"
#include "view/ui/framework/animation/ui_animator.h"
#include "view/ui/widgets/basic/tool_tips_view.h"
#include "view/ui/widgets/items/item_texts.h"

namespace {

bool ShowsQuality(const ItemConfig& item) { return item.IsCard() || item.type == ItemType::TreasureBox; }

}  // namespace

void TreasureBoxRewardItem::Init(RewardItemData reward, bool isOffer) {
    const ItemConfig* row = GetScope().Need<Configurator>().Get<ItemConfig>().At(reward.Id);
    const ItemConfig item = row ? *row : ItemConfig{.id = reward.Id, .detailed_key = "", .icon = ""};
    if (!_plainOutline) _plainOutline = OutlineImage->GetColor();

    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(reward.Id));
    OutlineImage->SetColor(ShowsQuality(item) ? Miscs::GetQualityColor(item.quality) : *_plainOutline);
    CountText->SetText("+" + std::to_string(reward.Count));
    NameText->SetText(NameOfItem(GetScope(), reward.Id));
    TimeText->SetText("");
    if (NewTag) NewTag->SetActive(IsNewCard(GetScope(), reward.Id, isOffer ? 0 : reward.Count));
}

void TreasureBoxRewardItem::ShowOpeningTime(int itemId) {
    TimeText->SetText(OpeningTimeOf(GetScope(), itemId, Miscs::FromSecondToTimeStringMinuteFormat));
}

void TreasureBoxRewardItem::ExplainAtTap(int itemId) {
    GetObject().Add<Button>()->onClick.Listen(*this, [this, itemId] {
        const std::string card = DescriptionOfItem(GetScope(), itemId);
        ShowTip(RectTransform::Of(GetObject()),
                card.empty() ? GetScope().Need<Localization>().GetItemDescById(itemId) : card);
    });
}

void TreasureBoxRewardItem::OnReward() {
    if (const Ref<UIAnimator> animator = GetObject().Get<UIAnimator>()) animator->Play("Born");
    GetScope().Need<AudioManager>().Play("sfx_got_cards");
}
