/*
 * Declares a window tied to one treasure box by its id. Init must come first, since the refreshes
 * and the buttons look up or send that id. Both ways of opening end in Open and differ just in the
 * type they pass, while unlocking is a coroutine that waits for an answer.
 */
#pragma once

#include "engine/time/beat.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/backend/store_messages.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/money/price_button.h"

// What a box on the shelf may bring, and the ways to open it.
class TreasureBoxDetailView : public EUIBaseView {
public:
    Ref<Image> IconImage, ground;
    Ref<Label> NameText, DescriptionText, UnlockTimeText;
    Ref<Object> BoxContentHolder;
    Ref<PriceButton> OpenByDiamondButton;
    Ref<Button> UnlockButton, OpenButton;

    void Init(Guid box);
    const Guid& BoxId() const { return _box; }
    void RefreshContent();

    void OnClickUnlock();
    void OnClickOpenTreasureBox() { Open(OpenTreasureBoxType::Default); }
    void OnClickOpenByDiamond() { Open(OpenTreasureBoxType::Diamond); }
    // Raised before the request to unlock is sent, so it does not mean that the unlocking has
    // begun.
    Event<> OnTreasureBoxUnlockBtnClicked;

    RECORD_OF_BASE(TreasureBoxDetailView, EUIBaseView, IconImage, ground, NameText, DescriptionText, UnlockTimeText,
                   BoxContentHolder, OpenByDiamondButton, UnlockButton, OpenButton)
    HANDLERS(TreasureBoxDetailView, OnClickOpenByDiamond, OnClickOpenTreasureBox, OnClickUnlock)

private:
    void Updated() override;

    void Open(OpenTreasureBoxType openType);
    Task<> Unlock();

    Guid _box;
    // Limits the refreshes made by Updated, which would otherwise run at every update.
    Beat _updates;
};
