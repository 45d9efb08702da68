/*
 * Runs a window about one treasure box: what is in it, how long it takes to unlock, and buttons to
 * unlock or open it. Init fills in what stays the same, and RefreshContent, repeated by Updated,
 * shows what depends on time and on the other boxes. Just the id is kept, and each refresh looks
 * the box up again.
 */
#include "meta/screens/rewards/treasure_box_detail_view.h"

#include "engine/text/rich_text.h"
#include "engine/time/frame_clock.h"
#include "meta/screens/rewards/box_opening.h"
#include "online/player/assets/game_payment_manager.h"
#include "online/player/match_player.h"
#include "online/player/rewards/treasure_boxes.h"
#include "sim/data/localization.h"
#include "sim/data/text_colors.h"
#include "view/resources/prefab_manager.h"
#include "view/sound/audio_manager.h"
#include "view/texts/time_texts.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/framework/screens/ui_loading_scope.h"
#include "view/ui/widgets/items/box_contents.h"

void TreasureBoxDetailView::Init(Guid id) {
    // Stored before anything else, because RefreshContent and the button handlers find the box by
    // this id.
    _box = id;
    const auto box = PlayerScope(GetScope()).Need<GamePaymentManager>().GetTreasureBoxById(_box);
    if (!box) return Close();
    const auto& tables = GetScope().Need<Configurator>();
    IconImage->SetSprite(GetScope().Need<PrefabManager>().GetItemIconByItemId(box->ItemId));
    NameText->SetText(GetScope().Need<Localization>().GetItemNameById(box->ItemId));
    // If the tables have no row for the item, the background keeps its colour, and below, the
    // contents are not added.
    if (const auto* item = tables.Get<ItemConfig>().At(box->ItemId))
        ground->SetColor(Miscs::GetQualityColor(item->quality));
    // Done here and not in RefreshContent, which runs again every half second.
    if (const auto* config = tables.Get<TreasureBoxConfig>().At(box->ItemId))
        AddBoxContents(*BoxContentHolder, *config);
    RefreshContent();
}

void TreasureBoxDetailView::Updated() {
    constexpr double UpdateInterval = 0.5;
    if (!IsClosed() && _updates.IsDue(GetScope().Need<FrameClock>().Time(), UpdateInterval)) RefreshContent();
}

// Closes the view if the box is gone: opened on another device, or by a call whose answer was lost.
void TreasureBoxDetailView::RefreshContent() {
    Scope& player = PlayerScope(GetScope());
    const auto box = player.Need<GamePaymentManager>().GetTreasureBoxById(_box);
    if (!box) return Close();
    const auto& boxes = player.Need<TreasureBoxes>();
    const auto& texts = player.Need<Localization>();
    const int left = boxes.GetUnlockLeftTime(*box);
    const std::string time = Miscs::ToSpriteName("time") + Miscs::FromSecondToTimeStringMinuteFormat(texts, left);
    // An unlocking box with 0 seconds left is ready, and one with 30 is not. A locked box is not
    // ready whatever its time.
    const bool isReady = box->IsUnlocking() && left < 1;
    // Holds for a locked box while another one is unlocking. The unlock button is then hidden and
    // the description gives the reason, but opening by diamonds is still offered.
    const bool mustWait = !box->IsUnlocking() && boxes.IsThereAnyUnlockingTreasureBox();

    OpenButton->GetObject().SetActive(isReady);
    OpenByDiamondButton->GetObject().SetActive(!isReady);
    OpenByDiamondButton->SetPrice(MoneyType::Diamond, boxes.GetCostDiamond(*box));
    UnlockButton->GetObject().SetActive(!box->IsUnlocking() && !mustWait);
    UnlockTimeText->SetText(texts.Translate("解锁 {0}", {time}));
    // Hidden for a box that is ready and for one that can be unlocked now, so the text set below
    // is not seen in these cases.
    DescriptionText->GetObject().SetActive(mustWait || (box->IsUnlocking() && !isReady));
    DescriptionText->SetText(mustWait ? texts.Translate("已有其他宝箱正在解锁中") : texts.Translate("剩余{0}", {time}));
}

void TreasureBoxDetailView::OnClickUnlock() {
    if (GetScope().Need<EUIViewManager>().IsWaiting()) return;  // Ignores the second tap of a double tap.
    OnTreasureBoxUnlockBtnClicked.Raise();
    Unlock();
}

Task<> TreasureBoxDetailView::Unlock() {
    constexpr float LongestUnlocking = 10;
    // Lives until the coroutine ends, so it covers the whole request. If the request fails, the
    // view stays open and the player can try again.
    const UILoadingScope loading(GetScope(), LongestUnlocking);
    const bool isUnlocking = co_await PlayerScope(GetScope()).Need<TreasureBoxes>().UnlockTreasureBox(_box);
    if (!isUnlocking) co_return;
    GetScope().Need<AudioManager>().Play("sfx_unlock");
    Close();
}

void TreasureBoxDetailView::Open(OpenTreasureBoxType openType) {
    // Comes before Close because it still needs this view's scope and box id.
    OpenTreasureBox(GetScope(), _box, openType);
    Close();
}
