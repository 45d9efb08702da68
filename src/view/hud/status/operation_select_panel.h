#pragma once

#include "view/ui/framework/screens/panel_base.h"

// Lets the player confirm how buildings are placed: a lesson waits until it is closed.
class OperationSelectPanel : public PanelBase {
public:
    void OnClickSelection0();

    RECORD_OF_BASE(OperationSelectPanel, PanelBase)
    HANDLERS(OperationSelectPanel, OnClickSelection0)
};
