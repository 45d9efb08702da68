#pragma once

#include "view/ui/framework/screens/panel_base.h"

// The settings during a match. While the panel is open, a match played alone is paused.
class InternalSettingsPanel : public PanelBase {
public:
    Ref<Object> SelectionTabHolder;

    // False in a lesson, until the player has passed the first lessons once.
    static bool CanShow(Scope& scene);
    static void Show(Scope& scene);

    // Asks whether to leave the match.
    void OnClickExitGame();

    // Leaves the match and opens the menu.
    static void ExecuteExitGameProcess(Scope& scene);

    RECORD_OF_BASE(InternalSettingsPanel, PanelBase, SelectionTabHolder)
    HANDLERS(InternalSettingsPanel, OnClickExitGame)

private:
    void OnAwake() override;
    void OnParentDestroy() override;
    static Task<> ConfirmExitGame(Scope& scene);
};

// Opens the settings of the match. Hidden if the settings can't be shown.
class SettingsBtn : public Component {
    void Created() override;
};
