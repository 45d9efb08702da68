#pragma once

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/eui_base_view.h"

// The wait for opponents whom the backend finds, and how long it still takes. Whoever closes it no longer waits.
// Templates know it as "MatchView", a name that the simulation has taken.
class MatchWaitView : public EUIBaseView {
public:
    Ref<Label> TimeText, adviceText;

    void Show(int secondsWaited, int waitingCount, int secondsToBattle);

    void CancelMatch();    // Closes when the backend has let the player go.
    void CloseAndLeave();  // Does not wait for that.

    RECORD_OF_BASE(MatchWaitView, EUIBaseView, TimeText, adviceText)
    HANDLERS(MatchWaitView, CancelMatch, CloseAndLeave)

private:
    void OnAwake() override;
    void Refresh();
};
