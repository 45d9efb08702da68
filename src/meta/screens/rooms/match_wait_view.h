#pragma once

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/eui_base_view.h"

// The wait for opponents whom the backend finds. It goes on when the view is closed; only CancelMatch ends it.
// Templates know it as "MatchView", a name that the simulation has taken.
class MatchWaitView : public EUIBaseView {
public:
    Ref<Label> TimeText, adviceText;

    void Show(int secondsWaited, int waitingCount, bool isCancelling = false);

    void CancelMatch();

    RECORD_OF_BASE(MatchWaitView, EUIBaseView, TimeText, adviceText)
    HANDLERS(MatchWaitView, CancelMatch)

private:
    void OnAwake() override;
    void Refresh();
};
