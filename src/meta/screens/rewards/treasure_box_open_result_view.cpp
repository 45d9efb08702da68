/*
 * Leads the player through an opened treasure box: its upgrades, the closed box, the rewards
 * flying in one by one, and the list of them. The current step decides what a tap does. One index
 * counts first the upgrades and then the rewards, so it is reset between the two. Init starts the
 * sequence, or jumps to the list if that is all that should be shown.
 */
#include "meta/screens/rewards/treasure_box_open_result_view.h"

#include <fmt/format.h>

#include <utility>

#include "engine/template/templates.h"
#include "engine/text/rich_text.h"
#include "online/player/match_player.h"
#include "sim/data/localization.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/text_colors.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/items/item_texts.h"
#include "view/ui/widgets/items/treasure_box_reward_item.h"
#include "view/ui/widgets/preview/item_preview.h"

void TreasureBoxOpenResultView::Init(OpenedTreasureBox box, bool showsListOnly) {
    _box = std::move(box);
    // Set before ShowRewardList, which chooses its title by it.
    _wasInterrupted = showsListOnly;
    _preview = UICamaraControllerRenderTexture::Instantiate("treasure_box_open_result_view_cam", *UICamHolder);
    _preview->Background.SetAlpha(0);  // Transparent, so that the coloured light behind the box is visible.
    UpgradeNodeRoot->SetActive(false);
    list->SetActive(false);
    // A negative id stands for no item, so the label is left as it is.
    if (_box.itemId >= 0) boxName->SetText(NameOfItem(GetScope(), _box.itemId));
    // Also stores the quality, which ShowTreasureBox below and the sounds use.
    SetPanelQuality(_box.startQuality, false);
    if (showsListOnly) return ShowRewardList();
    ShowTreasureBox(*_preview, _quality);
    // A box without upgrades goes directly to the closed step. Otherwise the step keeps its
    // initial value, Upgrades.
    _box.qualityUpgradeList.empty() ? WaitForOpening() : ShowQualityUpgrade();
}

void TreasureBoxOpenResultView::OnStart() { PlaySound("sfx_treasure_box_show_{}"); }

void TreasureBoxOpenResultView::OnClickContinue() {
    switch (_step) {
        case Step::Upgrades:
            // With two upgrades, the first tap makes this 1 and shows the first upgrade. The
            // second makes it 2, shows the other one and ends the step.
            ++_next;
            ShowQualityUpgrade();
            // Played after the upgrade is shown, so that the sound is that of the new quality.
            return PlaySound("sfx_treasure_box_open_{}");
        case Step::Closed:
            return Open();
        case Step::Flights:
            // Taps do nothing here, because the callbacks given to the fly view move the sequence
            // on.
            return;
        case Step::List:
            return Close();
    }
}

void TreasureBoxOpenResultView::SetPanelQuality(int quality, bool changed) {
    constexpr float LargerEach = 15, Brightness = 1.25f;
    _quality = quality;
    const Color color = Miscs::GetQualityColor(quality);
    // The title grows with the quality: 100 percent at quality 0, 130 percent at quality 2.
    TitleText->SetText(Miscs::SetSizePercent(GetScope().Need<Localization>().GetQualityName(quality),
                                             100 + LargerEach * float(quality)));
    TitleText->SetColor(BrightQualityColor(quality, Brightness));
    // Takes over the colour but keeps the alpha of each light.
    for (const Ref<Image>& light : shine) light->SetColor({color.r, color.g, color.b, light->GetColor().a});
    // Must follow the change of the title's colour, because the title animation reads the current
    // colour as the one to end with.
    changed ? uiAnim->PlaySpecialAnimation2() : uiAnim->PlaySpecialAnimation1();
}

// Shows how far the box has been upgraded. An upgrade does not always raise its quality.
void TreasureBoxOpenResultView::ShowQualityUpgrade() {
    const std::vector<int>& upgrades = _box.qualityUpgradeList;
    UpgradeNodeRoot->SetActive(true);
    // This method runs again after each tap, so it adds just the nodes that are still lacking.
    while (UpgradeNodeHolder->ChildCount() < int(upgrades.size()))
        GetScope().Need<Templates>().Instantiate("box_upgrade_node", *UpgradeNodeHolder);
    for (size_t place = 0; place < upgrades.size(); ++place) {
        BoxUpgradeNode& node = *UpgradeNodeHolder->Child(int(place))->Get<BoxUpgradeNode>();
        // With three upgrades and an index of 1, the nodes are passed, focused and normal.
        place < _next ? node.SetPassed() : place == _next ? node.SetFocus() : node.SetNormal();
    }
    // On the first call no upgrade has been taken yet. Later, the one just taken is at the index
    // before the next.
    if (_next > 0) {
        const auto* item = GetScope().Need<Configurator>().Get<ItemConfig>().At(upgrades[_next - 1]);
        // The list holds item ids. If an id has no row, the quality stays as it was.
        const int quality = item ? int(item->quality) : _quality;
        const bool changed = quality != _quality;
        changed ? ShowTreasureBox(*_preview, quality) : _preview->PlayAnimation("upgrade");
        SetPanelQuality(quality, changed);
    }
    // After the last upgrade, the row of nodes is hidden again and the next tap opens the box.
    if (_next >= upgrades.size()) WaitForOpening();
}

void TreasureBoxOpenResultView::WaitForOpening() {
    _step = Step::Closed;
    // From here on the index counts rewards, so it has to start again at 0.
    _next = 0;
    UpgradeNodeRoot->SetActive(false);
    ClickText->SetKey("-点击任意处开启-");
}

void TreasureBoxOpenResultView::Open() {
    _step = Step::Flights;
    _preview->PlayAnimation("open");
    _preview->BornParticle->Play();
    ClickText->SetText("");
    PlaySound("sfx_treasure_box_open_{}");
    GetScope().Need<Tweens>().After(*this, DelayTime, [this] { ShowSingleRewardItem(); }).Unscaled();
}

// Shows the next reward, or the list after the last one.
void TreasureBoxOpenResultView::ShowSingleRewardItem() {
    constexpr float OffsetStrength = 30;
    const auto& items = GetScope().Need<Configurator>().Get<ItemConfig>();
    // Boxes among the rewards, and ids without a row, get no flight. They still appear in the list
    // at the end.
    const auto flies = [&items](const RewardItemData& reward) {
        const ItemConfig* item = items.At(reward.Id);
        return item && item->type != ItemType::TreasureBox;
    };
    while (_next < _box.rewards.size() && !flies(_box.rewards[_next])) ++_next;
    if (_next >= _box.rewards.size()) return ShowRewardList();
    // The index moves on before the flight starts, so the callback continues with the reward after
    // this one.
    const RewardItemData& reward = _box.rewards[_next++];
    // Wraps a method as a callback that does nothing if the view is gone or closed by the time it
    // is called.
    const auto goOn = [self = Ref(*this)](auto step) {
        return [self, step] {
            if (self && !self->IsClosed()) (*self.*step)();
        };
    };
    // The first callback goes on with the next reward, and the second skips the remaining flights
    // and shows the list.
    GetScope().Need<EUIViewManager>().ShowRewardFlyView({OffsetStrength,
                                                         {reward.Id, reward.Count},
                                                         {},
                                                         goOn(&TreasureBoxOpenResultView::ShowSingleRewardItem),
                                                         goOn(&TreasureBoxOpenResultView::ShowRewardList)});
}

void TreasureBoxOpenResultView::ShowRewardList() {
    _step = Step::List;
    UICamHolder->SetActive(false);
    boxName->GetObject().SetActive(false);
    TitleText->SetKey(_wasInterrupted ? "由于上次过程中断 重新获得以下卡牌" : "获得以下卡牌");
    TitleText->SetThemeColor("gold");
    TitleText->SetFontSize(boxName->FontSize());
    uiAnim->PlaySpecialAnimation1();
    list->SetActive(true);
    for (const RewardItemData& reward : _box.rewards) {
        GetScope()
            .Need<Templates>()
            .Instantiate("treasure_box_reward_item", *ContentHolder)
            ->Get<TreasureBoxRewardItem>()
            ->Init(reward);
    }
    // Uses Find because the player's scope may have no treasure boxes at this time. The list is
    // shown in that case too.
    if (auto* boxes = PlayerScope(GetScope()).Find<TreasureBoxes>()) boxes->OnResultSeen();
    ClickText->SetKey("-点击任意处关闭-");
    // Comes last, because the animation goes through the items that exist when it starts.
    uiAnim->PlayShowAnimation();
}

// Puts the current quality into the key: at quality 3, "sfx_treasure_box_open_{}" becomes
// "sfx_treasure_box_open_3". The format is a parameter, so fmt needs it marked as a runtime
// string.
void TreasureBoxOpenResultView::PlaySound(const char* key) const {
    GetScope().Need<AudioManager>().Play(fmt::format(fmt::runtime(key), _quality));
}
