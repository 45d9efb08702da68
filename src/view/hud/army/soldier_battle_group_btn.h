#pragma once

#include <optional>

#include "view/hud/army/group_btn.h"
#include "view/hud/army/soldier_march.h"

struct SoldierGroupDao;

// The button of one group of soldiers, or of all the player's soldiers. Dragging it onto the town sends them there.
class SoldierBattleGroupBtn : public GroupBtn {
public:
    static constexpr int AllSoldiers = -1;

    Ref<Image> icon, teamColorImg;
    Ref<Label> name_text, level_text, CurrentCountText;
    Ref<ProgressBar> hpBar, RebornBar;

    void SetOperationImage(Ref<Image> cancelImage, Ref<Image> detailImage);
    void InitWithGroupId(int groupId);
    void ForgetDrag();  // Ends the drag without an order.

    RECORD(SoldierBattleGroupBtn, icon, teamColorImg, name_text, level_text, CurrentCountText, hpBar, RebornBar)

private:
    using Soldiers = SoldierMarch::Soldiers;

    void Created() override;
    void Started() override { StartUpdates(); }
    void OnUpdate() override;
    void ShowLevel();
    void ShowReborn(const SoldierGroupDao& group, int livingCount);

    // After each `event`, waits until a tick advances the match, then calls `action`. A paused match takes no orders.
    void Answer(Event<PointerData>& event, void (SoldierBattleGroupBtn::*action)());
    void OnPointerDown() { SetSoldiersSelected(true); }
    void OnPointerDrag();
    void OnPointerUp();
    void OnPointerClick();
    void CallOff() override;

    void SetSoldiersSelected(bool selected);
    void GroupAllSoldiers();
    void ShowDetailInfo();
    const SoldierGroupDao* Group() const;  // Null for all soldiers.
    Soldiers LivingSoldiers() const;

    Ref<Image> _cancelImage, _detailImage;
    int _groupId = AllSoldiers;
    Color _teamColor;
    // The finger's place at the last event. The finger and the view may have moved when the action runs.
    Vector2 _finger;
    std::optional<TileIndex> _tileUnderFinger;
    std::optional<TileIndex> _lastDragIndex;
    bool _wasDragged = false;  // True even if the drag was off the map.
    bool _isCalledOff = false;
    bool _isExplained = false;  // The first tap explains how to send soldiers, unless they were sent before.
    std::optional<SoldierMarch> _march;
};
