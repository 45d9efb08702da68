/*
 * Prepares a screen before its OnAwake runs, and ends it in two steps: OnClose first, then the
 * listeners of OnCloseAction. The treasure box lock is taken in Created and released in Destroyed,
 * so LockOpenTreasureBox must not change in between.
 */
#include "view/ui/framework/screens/eui_base_view.h"

#include "view/ui/framework/screens/screen_events.h"

void EUIBaseView::Created() {
    PlayBirth();
    if (ShowBlackCover || ClickOtherClose) {
        Object& blocker = AddBlocker("ui_blocker", ClickOtherClose, !BlockerVisible);
        if (!BlockerVisible) CanvasGroup::Of(blocker).alpha = 0;
    }
    if (LockOpenTreasureBox) GetScope().Need<EventBus>().Dispatch<LOCK_OPEN_TREASURE_BOX>();
    // A handler that is already there wins, so the button does not close the screen as well.
    if (close && !close->onClick.HasListeners()) close->onClick.Listen(*this, [this] { Close(); });
    OnAwake();
}

void EUIBaseView::Destroyed() {
    ScreenBase::Destroyed();
    if (LockOpenTreasureBox) GetScope().Need<EventBus>().Dispatch<RELEASE_OPEN_TREASURE_BOX_LOCK>();
}

void EUIBaseView::FinishClosing() {
    OnClose();
    OnCloseAction.Raise();
}
