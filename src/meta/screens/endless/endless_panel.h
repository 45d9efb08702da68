#pragma once

#include "view/ui/framework/screens/eui_base_view.h"

// The endless run's page by itself: from the menu, or in a match after a won level, which is left with it.
class EndlessPanel : public EUIBasePanel {
public:
    Ref<Button> CloseButton;

    RECORD_OF_BASE(EndlessPanel, EUIBasePanel, CloseButton)

private:
    void OnAwake() override;
};
