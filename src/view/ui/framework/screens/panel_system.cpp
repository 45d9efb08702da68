/*
 * Opens panels from templates, keeps them on a stack and adjusts the HUD, the pause and the shared
 * cover to the panels that are open. A panel goes through InstantiatePanelByKey to Push, which
 * applies its wishes and registers a listener on its closing event that takes them back. Closing
 * is therefore the one path that undoes an opening, whoever starts it. The HUD groups are counted,
 * so panels and the building state can hide the same group at once.
 */
#include "view/ui/framework/screens/panel_system.h"

#include <algorithm>
#include <utility>

#include "engine/object/is_part_of.h"
#include "engine/template/templates.h"
#include "engine/ui/core/canvases.h"
#include "sim/building/building_events.h"
#include "sim/match/match_view.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/screens/screen_events.h"

namespace {

constexpr std::string_view EndPanels[] = {"game_over_panel", "battle_game_over_panel", "endless_finish_panel"};

void SetHolderShown(Object& holder, bool shown) {
    if (const Ref<UIAnimation> animation = holder.Get<UIAnimation>()) {
        shown ? animation->PlayShowAnimation() : animation->PlayHideAnimation();
    } else {
        holder.SetLocalScale(shown ? Vector3{1, 1, 1} : Vector3{});
    }
}

}  // namespace

Ref<PanelBase> PanelSystem::InstantiatePanelByKey(const std::string& key) {
    // Only the top panel is compared, so a key that is open further down can open a second time.
    if (!CanShow(key) || (Top() && Top()->key == key)) return {};
    if (enableOnePanelMode) PopPanel();

    PanelBase& panel = *GetScope().Need<Templates>().Instantiate(key, *panelHolder)->Get<PanelBase>();
    // A panel can close itself while its template is being built. Its closing event has then
    // passed, and Push would hide groups of the HUD that no listener releases.
    if (panel.IsClosed()) return {};
    panel.key = panel.GetObject().name = key;
    // This must come before Push, while Top is still an older panel; afterwards the new panel
    // would close itself. It adds to enableOnePanelMode: with A and B open and both flags set,
    // opening C closes B and then A.
    if (panel.popPanelWhenOpen) PopPanel();
    Push(panel);
    GetScope().Need<EventBus>().Dispatch<ON_PANEL_SHOW>();
    return panel;
}

bool PanelSystem::CanShow(std::string_view key) const { return !GameOver || std::ranges::count(EndPanels, key) > 0; }

// Close raises the closing event, on which the stack drops the panel, so Top is then the next one.
// The loops that pop until a condition holds rely on this to end.
void PanelSystem::PopPanel() {
    if (Top()) Top()->Close();
}

void PanelSystem::CloseAbove(Object& element) {
    while (Top() && !IsPartOf(element, Top()->GetObject())) PopPanel();
}

void PanelSystem::OnClick() {
    if (!Top() || !Top()->closeWhenClickSpace) return;
    // A tap on the cover does not hit the panel itself, so Close would not raise the shield.
    DoubleTapShield::Raise(GetScope());
    PopPanel();
}

bool PanelSystem::Covers(const RectTransform& element) const {
    if (!CurrentHasPanelShow()) return false;
    // Only the centre is tested, so an element whose edge alone lies under a panel does not count
    // as covered.
    const Ref<Object> front = GetScope().Need<Canvases>().Raycast(element.WorldRect().Center());
    return IsPartOf(front, *panelHolder) || IsPartOf(front, blackCover->GetObject());
}

void PanelSystem::HideGameUI(const Ref<RectTransform>& uiHolder) {
    // Only the step from 0 to 1 plays the hiding; further calls just raise the count.
    if (uiHolder && ++_hideCounts[uiHolder] == 1) SetHolderShown(uiHolder->GetObject(), false);
}

void PanelSystem::ReleaseGameUI(const Ref<RectTransform>& uiHolder) {
    if (!uiHolder) return;
    int& count = _hideCounts[uiHolder];
    // If two panels hide a group, the count is 2; the first release leaves 1 and the second shows
    // the group. The floor of 0 matters for a surplus release: at -1, the next HideGameUI would
    // reach 0 instead of 1 and hide nothing.
    count = std::max(count - 1, 0);
    if (count == 0) SetHolderShown(uiHolder->GetObject(), true);
}

void PanelSystem::HideWholeHud() {
    // The building state covers seven groups, and the two calls below add the remaining two.
    EnterBuildUIState();
    HideGameUI(resourcePanelHolder);
    HideGameUI(gameCtrlPanelHolder);
}

void PanelSystem::EnterBuildUIState() {
    for (const auto& holder : HoldersHiddenWhileBuilding()) HideGameUI(holder);
}

void PanelSystem::ExitBuildingUIState() {
    for (const auto& holder : HoldersHiddenWhileBuilding()) ReleaseGameUI(holder);
}

void PanelSystem::Created() {
    auto& events = GetScope().Need<EventBus>();
    events.Listen<ON_GAME_OVER>(*this, [this](const GameOverArg&) {
        // The flag must be set before the loop, as CanShow accepts any key until then. The loop
        // stops at the first end panel it meets, so panels beneath that one stay open.
        GameOver = true;
        while (Top() && !CanShow(Top()->key)) PopPanel();  // Closes panels that are useless after the match.
    });
    events.Listen<ON_MANUALLY_MOVE_CAMERA>(*this, [this] {
        if (Top() && Top()->closeWhenCameraMove) PopPanel();
    });
}

// The panel's fields decide which groups of the HUD it hides, and whether it pauses the match and shows the cover.
void PanelSystem::Push(PanelBase& panel) {
    // The wishes are read once and captured by the listener below, so closing releases exactly
    // what opening took, even if the panel's fields change in between.
    const Holders hidden = HoldersHiddenBy(panel);
    const bool pauses = panel.pauseGaming, covers = panel.showBlackCover;

    // RefreshCover searches the stack, so the panel must be in it by then. The stack also
    // registers its closing listener here, ahead of the one below; in the opposite order,
    // RefreshCover would still find the closing panel.
    _panelStack.Push(panel);
    for (const auto& holder : hidden) HideGameUI(holder);
    if (pauses) GetScope().Need<MatchView>().LockPause();
    if (covers) RefreshCover();

    panel.closing.Listen(*this, [this, hidden, pauses, covers] {
        for (const auto& holder : hidden) ReleaseGameUI(holder);
        if (pauses) GetScope().Need<MatchView>().UnlockPause();
        if (covers) RefreshCover();
    });
}

// There is only one cover. It serves the topmost panel that wants it.
void PanelSystem::RefreshCover() {
    // The loop runs from the bottom up and the last match wins. With A and C wanting the cover and
    // B between them not, C gets it, and A gets it back when C closes.
    Ref<PanelBase> covered;
    for (const Ref<ScreenBase>& screen : _panelStack.All()) {
        if (const auto panel = ScreenAs<PanelBase>(screen); panel->showBlackCover) covered = panel;
    }
    if (!covered) return blackCover->Hide();
    // OnClick checks closeWhenClickSpace of the top panel as well, so a tap on the cover closes a
    // panel only if both fields allow it.
    blackCover->RefreshClickListener(covered->closeWhenClickBlackCover ? [this] { OnClick(); }
                                                                       : std::function<void()>());
    blackCover->Show();
}

PanelSystem::Holders PanelSystem::HoldersHiddenBy(const PanelBase& panel) const {
    const std::pair<bool, Ref<RectTransform>> wishes[] = {
        {panel.hideMainBtn, mainBtnHodler},
        {panel.hideShortCutBtn, shortCutBtnHolder},
        {panel.hideGroupBtn, groupBtnHolder},
        {panel.hideSysBtn, sysBtnHolder},
        {panel.hideCrazyBtn, crazyBtnHolder},
        {panel.hideResourcePanel, resourcePanelHolder},
        {panel.hideGameCtrlPanel, gameCtrlPanelHolder},
        {panel.hideSeriousPromoptionPanel, seriousPromoptionPanelHolder},
        {panel.hideMiniMap, miniMapHolder},
    };
    Holders holders;
    for (const auto& [hides, holder] : wishes) {
        if (hides) holders.push_back(holder);
    }
    return holders;
}

// Entering and leaving the building state both use this list, which keeps their counts in balance.
// Call them in pairs.
PanelSystem::Holders PanelSystem::HoldersHiddenWhileBuilding() const {
    return {mainBtnHodler, shortCutBtnHolder, groupBtnHolder,
            sysBtnHolder,  crazyBtnHolder,    seriousPromoptionPanelHolder,
            miniMapHolder};
}
