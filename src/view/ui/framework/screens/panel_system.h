#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "view/ui/framework/screens/panel_base.h"
#include "view/ui/framework/screens/panel_black_cover.h"
#include "view/ui/framework/screens/screen_stack.h"

// The stack of a match's panels:
//
//     scene.Need<PanelSystem>().Show<BossEventPanel>("boss_event_panel", wave);
class PanelSystem : public Component {
public:
    Ref<PanelBlackCover> blackCover;
    Ref<Object> panelHolder;  // The parent of panels and views.
    Ref<RectTransform> mainBtnHodler, shortCutBtnHolder, groupBtnHolder, sysBtnHolder, crazyBtnHolder;
    Ref<RectTransform> resourcePanelHolder, gameCtrlPanelHolder, seriousPromoptionPanelHolder, miniMapHolder;
    bool enableOnePanelMode = false;  // If true, opening a panel closes the top one first.

    bool GameOver = false;  // If true, only the panels of the match's end can open.

    // Opens a panel. Returns null if the panel could not open or is already on top.
    Ref<PanelBase> InstantiatePanelByKey(const std::string& key);
    template <std::derived_from<PanelBase> T, typename... Arguments>
    Ref<T> Show(const std::string& key, Arguments&&... arguments) {
        return FilledScreenAs<T>(InstantiatePanelByKey(key), std::forward<Arguments>(arguments)...);
    }
    bool CanShow(std::string_view key) const;

    void PopPanel();
    // Closes the panels in front of the one that holds the element. If none holds it, closes all panels.
    void CloseAbove(Object& element);

    // Handles a tap beside the top panel.
    void OnClick();

    // Whether a panel of exactly this class is anywhere in the stack.
    bool IsPanelVisible(std::type_index panelType) const { return bool(_panelStack.Find(panelType)); }
    bool CurrentHasPanelShow() const { return !_panelStack.IsEmpty(); }

    // Whether a panel or its dark cover is in front of an element of the HUD.
    bool Covers(const RectTransform& element) const;

    // To show a group of the HUD again, call ReleaseGameUI as often as HideGameUI.
    void HideGameUI(const Ref<RectTransform>& uiHolder);
    void ReleaseGameUI(const Ref<RectTransform>& uiHolder);

    // Hides all groups of the HUD. Call this at the end of the match.
    void HideWholeHud();

    // Hides all groups of the HUD except the stock and the buttons for the match's speed.
    void EnterBuildUIState();
    void ExitBuildingUIState();

    RECORD(PanelSystem, blackCover, panelHolder, mainBtnHodler, shortCutBtnHolder, groupBtnHolder, sysBtnHolder,
           crazyBtnHolder, resourcePanelHolder, gameCtrlPanelHolder, seriousPromoptionPanelHolder, miniMapHolder,
           enableOnePanelMode)

private:
    using Holders = std::vector<Ref<RectTransform>>;

    void Created() override;

    Ref<PanelBase> Top() const { return ScreenAs<PanelBase>(_panelStack.Top()); }
    void Push(PanelBase& panel);
    void RefreshCover();
    Holders HoldersHiddenBy(const PanelBase& panel) const;
    Holders HoldersHiddenWhileBuilding() const;

    ScreenStack _panelStack;
    std::unordered_map<Ref<RectTransform>, int> _hideCounts;
};
