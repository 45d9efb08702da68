#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "view/ui/framework/screens/panel_base.h"
#include "view/ui/framework/screens/panel_black_cover.h"
#include "view/ui/framework/screens/screen_stack.h"

// The stack of a match's panels. While one is open it may hide groups of the HUD, pause the match and dim the town;
// closing it undoes just that.
//
//     scene.Need<PanelSystem>().Show<BossEventPanel>("boss_event_panel", wave);
class PanelSystem : public Component {
public:
    Ref<PanelBlackCover> blackCover;
    Ref<Object> panelHolder;  // Of the views too.
    Ref<RectTransform> mainBtnHodler, shortCutBtnHolder, groupBtnHolder, sysBtnHolder, crazyBtnHolder;
    Ref<RectTransform> resourcePanelHolder, gameCtrlPanelHolder, seriousPromoptionPanelHolder, miniMapHolder;
    bool enableOnePanelMode = false;  // Every panel takes the place of the top one.

    bool GameOver = false;  // From then on only the panels of the end open.

    // Null when it is refused, or on top already. The arguments are those of its Init.
    Ref<PanelBase> InstantiatePanelByKey(const std::string& key);
    template <std::derived_from<PanelBase> T, typename... Arguments>
    Ref<T> Show(const std::string& key, Arguments&&... arguments) {
        return FilledScreenAs<T>(InstantiatePanelByKey(key), std::forward<Arguments>(arguments)...);
    }
    bool CanShow(std::string_view key) const;

    void PopPanel();
    void CloseAbove(Object& element);  // The panels that it is no part of, down to its own.

    // A tap beside the top panel.
    void OnClick();

    // Of exactly that class, anywhere in the stack.
    bool IsPanelVisible(std::type_index panelType) const { return bool(_panelStack.Find(panelType)); }
    bool CurrentHasPanelShow() const { return !_panelStack.IsEmpty(); }

    // Whether a panel, or the dark behind it, lies in front of an element of the HUD. Many stand beside it.
    bool Covers(const RectTransform& element) const;

    // Counted: a holder returns when each call that hid it has been matched by a release.
    void HideGameUI(const Ref<RectTransform>& uiHolder);
    void ReleaseGameUI(const Ref<RectTransform>& uiHolder);

    // At the end of the match, whose screens have no use for it.
    void HideWholeHud();

    // All holders but those of the stock and the clock.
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
