#include "view/ui/framework/screens/unasked_screens.h"

void UnaskedScreens::ShowNext() {
    while (!_waiting.empty() && !_views.HasOpenViewOrPanel() && !_views.IsWaiting()) {
        const Open open = std::move(_waiting.front());
        _waiting.pop_front();
        if (open()) return;
    }
}

void BarePage::Updated() {
    GetScope().Need<EUIViewManager>().HoldRewards(false);
    GetScope().Need<App>().Get<UnaskedScreens>().ShowNext();
}
