#pragma once

#include "view/ui/framework/screens/eui_base_view.h"

// The settings in the menu, and the way out of the game.
class ExternalSettingsPanel : public EUIBasePanel {
public:
    Ref<Object> SelectionTabHolder;

    void OnClickLanguage();
    void OnClickQuit();

    RECORD_OF_BASE(ExternalSettingsPanel, EUIBasePanel, SelectionTabHolder)
    HANDLERS(ExternalSettingsPanel, OnClickLanguage, OnClickQuit)

private:
    void OnAwake() override;
};
