#include "meta/screens/rewards/reward_fly_view.h"

#include <algorithm>
#include <utility>

#include "engine/template/templates.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/card_lookups.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/sound/audio_manager.h"
#include "view/ui/widgets/items/bag_item.h"
#include "view/ui/widgets/items/item_texts.h"
#include "view/ui/widgets/preview/item_preview.h"
#include "view/ui/widgets/preview/ui_camera_controllers.h"

namespace {

bool IsMoney(int itemId) { return itemId == int(MoneyType::Coin) || itemId == int(MoneyType::Diamond); }

}  // namespace

void RewardFlyView::Init(RewardFlyViewShowParam reward) {
    _reward = std::move(reward);
    _anim = GetObject().Get<RewardFlyViewAnimation>();
    SkipButton->GetObject().SetActive(bool(_reward.OnSkip));
    for (const Ref<Object>& later : {ProgressBarContainer, TabCanUpgrade, ClickText}) later->SetActive(false);
    const ItemConfig* item = GetScope().Need<Configurator>().Get<ItemConfig>().At(_reward.ItemData.ItemId);
    if (!item) return;
    ShowBasicInfo(*item);
    ShowCards();
    ShowProgress(*item);
    GetScope().Need<AudioManager>().Play("sfx_got_cards");
}

void RewardFlyView::ShowBasicInfo(const ItemConfig& item) {
    NameText->SetText(NameOfItem(GetScope(), item.id));
    QualityText->SetText(Miscs::SetColor(GetScope().Need<Localization>().GetQualityName(int(item.quality)),
                                         BrightQualityColor(int(item.quality))));
    DescText->SetText(DescriptionOfItem(GetScope(), item.id));
    IconImg->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(item.id));
    const bool hasModel =
        ShowItem(*UICamaraControllerRenderTexture::Instantiate("model_preview", *UICamHolder), item.id);
    IconImg->GetObject().SetActive(!hasModel);
}

// Shows the item as up to ten cards. The last card is in front, and shows the number of items.
void RewardFlyView::ShowCards() {
    constexpr int MaxCount = 10;
    const auto [id, count] = _reward.ItemData;
    const int cards = std::clamp(count, 1, MaxCount);
    const bool isNew = IsNewCard(GetScope(), id, count);
    for (int place = 0; place < cards; ++place) {
        BagItem& card = *GetScope().Need<Templates>().Instantiate("bag_item_reward", *CardFlyHolder)->Get<BagItem>();
        const float fromMiddle = float(cards - 1) / 2 - float(place);
        RectTransform::Of(card.GetObject()).SetAnchoredPosition({fromMiddle * _reward.OffsetStrength, 0});
        card.SetInfo(_reward.ItemData, place < cards - 1);
        if (isNew) card.SetNewTag();
    }
    _anim->PlayShowAnimation();
}

void RewardFlyView::ShowProgress(const ItemConfig& item) {
    const auto* assets = PlayerScope(GetScope()).Find<GamePaymentManager>();
    const int count = _reward.ItemData.ItemCount;
    if (!assets) return;
    if (item.IsCard()) {
        const auto card = assets->GetUserCardById(item.id);
        if (!card) return;
        const int need = GetUpgradeNeedExpAndCoin(GetScope().Need<Configurator>(), *card).exp;
        SetProgressBarInfo(std::max(card->Exp - count, 0), card->Exp, need,
                           GetScope().Need<Localization>().Translate("卡牌经验"));
    } else if (IsMoney(item.id)) {
        const int owned = assets->GetMoneyCountById(item.id);
        SetProgressBarInfo(std::max(owned - count, 0), owned, -1, NameOfItem(GetScope(), item.id));
    }
}

void RewardFlyView::SetProgressBarInfo(int before, int after, int total, const std::string& label) {
    ProgressBarContainer->SetActive(true);
    TabCanUpgrade->SetActive(total > 0 && after >= total);
    _anim->PlayProgressBarAnimation(before, after, total, label);
}

void RewardFlyView::Updated() {
    if (!IsClosed() && IsPanelAnimationComplete()) ClickText->SetActive(true);
}

// Ends the running animations or, if they have ended, closes the view.
void RewardFlyView::OnClick() {
    if (IsClosed()) return;
    if (!IsPanelAnimationComplete()) {
        _isSkipped = true;
        return _anim->CompleteAllAnimation();
    }
    ClickText->SetActive(false);
    const auto told = _reward.OnBeforeDie;
    Close();
    if (told) told();  // Last, because it may show the next reward.
}

void RewardFlyView::OnClickSkip() {
    if (IsClosed()) return;
    const auto told = _reward.OnSkip;
    Close();
    GetObject().Destroy();
    if (told) told();
}

void RewardFlyView::OnParentDestroy() {
    if (_reward.OnEnd) _reward.OnEnd();
}
