#pragma once

#include "view/ui/framework/screens/eui_base_view.h"

// The page of the endless run. In a match, closing it leaves the match.
class EndlessPanel : public EUIBasePanel {
public:
    Ref<Button> CloseButton;

    RECORD_OF_BASE(EndlessPanel, EUIBasePanel, CloseButton)

private:
    void OnAwake() override;
};
