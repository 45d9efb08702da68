#pragma once

#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/panel_base.h"

// Tells a new player how buildings are placed on this device.
class OperationSelectPanel : public PanelBase {
public:
    Ref<Label> text;

    void OnClickSelection0();

    RECORD_OF_BASE(OperationSelectPanel, PanelBase, text)
    HANDLERS(OperationSelectPanel, OnClickSelection0)

private:
    void OnAwake() override;
};
