#include "view/ui/widgets/items/treasure_box_reward_item.h"

#include "engine/text/rich_text.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/sound/audio_manager.h"
#include "view/texts/time_texts.h"
#include "view/ui/framework/animation/ui_animator.h"

namespace {

bool ShowsQuality(const ItemConfig& item) { return item.IsCard() || item.type == ItemType::TreasureBox; }

}  // namespace

void TreasureBoxRewardItem::Init(RewardItemData reward) {
    const ItemConfig* row = GetScope().Need<Configurator>().Get<ItemConfig>().At(reward.Id);
    const ItemConfig item = row ? *row : ItemConfig{.id = reward.Id, .detailed_key = "", .icon = ""};
    if (!_plainOutline) _plainOutline = OutlineImage->GetColor();

    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(reward.Id));
    OutlineImage->SetColor(ShowsQuality(item) ? Miscs::GetQualityColor(item.quality) : *_plainOutline);
    CountText->SetText("+" + std::to_string(reward.Count));
    NameText->SetText(NameOf(item));
    TimeText->SetText(OpeningTimeOf(item));
}

void TreasureBoxRewardItem::OnReward() {
    if (const Ref<UIAnimator> animator = GetObject().Get<UIAnimator>()) animator->Play("Born");
    GetScope().Need<AudioManager>().Play("sfx_got_cards");
}

std::string TreasureBoxRewardItem::NameOf(const ItemConfig& item) const {
    const auto& texts = GetScope().Need<Localization>();
    switch (item.type) {
        case ItemType::SoldierCard:
            return texts.GetSoldierNameBykey(item.detailed_key);
        case ItemType::TowerCard:
        case ItemType::BuildingCard:
            return texts.GetBuildingNameByKey(item.detailed_key);
        default:
            return texts.GetItemNameById(item.id);
    }
}

std::string TreasureBoxRewardItem::OpeningTimeOf(const ItemConfig& item) const {
    const TreasureBoxConfig* box = GetScope().Need<Configurator>().Get<TreasureBoxConfig>().At(item.id);
    if (item.type != ItemType::TreasureBox || !box) return "";
    const auto& texts = GetScope().Need<Localization>();
    return Miscs::ToSpriteName("time") + (box->need_time < 1
                                              ? texts.Translate("立即")
                                              : Miscs::FromSecondToTimeStringMinuteFormat(texts, box->need_time));
}
