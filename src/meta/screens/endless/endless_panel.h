#pragma once

#include "view/ui/framework/screens/eui_base_view.h"

// The page of the endless run. Opens from the menu, or in a match after a won level: closing it then leaves the match.
class EndlessPanel : public EUIBasePanel {
public:
    Ref<Button> CloseButton;

    RECORD_OF_BASE(EndlessPanel, EUIBasePanel, CloseButton)

private:
    void OnAwake() override;
};
