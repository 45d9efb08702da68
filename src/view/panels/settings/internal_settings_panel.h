#pragma once

#include "view/ui/framework/screens/panel_base.h"

// The settings within a match, and the way out of it. The time stands still while it is open, but not for others.
class InternalSettingsPanel : public PanelBase {
public:
    Ref<Object> SelectionTabHolder;

    // False while the player is led through his first maps.
    static bool CanShow(Scope& scene);
    static void Show(Scope& scene);

    // Asks for confirmation, with the match paused meanwhile.
    void OnClickExitGame();

    // Ends the match and goes to the menu: for every screen that leaves one.
    static void ExecuteExitGameProcess(Scope& scene);

    RECORD_OF_BASE(InternalSettingsPanel, PanelBase, SelectionTabHolder)
    HANDLERS(InternalSettingsPanel, OnClickExitGame)

private:
    void OnAwake() override;
    void OnParentDestroy() override;
    static Task<> ConfirmExitGame(Scope& scene);
};

// Opens the settings of the match, also by the back key. Hidden where they cannot be shown.
class SettingsBtn : public Component {
    void Created() override;
};
