#pragma once

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Shows the wait for opponents. If the player closes the view, the wait ends. In templates, its name is "MatchView".
class MatchWaitView : public EUIBaseView {
public:
    Ref<Label> TimeText, adviceText;

    void Show(int secondsWaited, int waitingCount, int secondsToBattle);

    void CancelMatch();    // The view closes when the backend has agreed.
    void CloseAndLeave();  // Closes without waiting for the backend.

    RECORD_OF_BASE(MatchWaitView, EUIBaseView, TimeText, adviceText)
    HANDLERS(MatchWaitView, CancelMatch, CloseAndLeave)

private:
    void OnAwake() override;
    void Refresh();
};
