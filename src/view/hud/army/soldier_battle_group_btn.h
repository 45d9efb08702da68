#pragma once

#include <optional>

#include "view/hud/army/group_btn.h"
#include "view/hud/army/soldier_march.h"

struct SoldierGroupDao;

// One group of soldiers, or all of the player's. Dragged onto the town, it sends them there.
class SoldierBattleGroupBtn : public GroupBtn {
public:
    static constexpr int AllSoldiers = -1;

    Ref<Image> icon, teamColorImg;
    Ref<Label> name_text, level_text, CurrentCountText;
    Ref<ProgressBar> hpBar, RebornBar;

    void SetOperationImage(Ref<Image> cancelImage, Ref<Image> detailImage);
    void InitWithGroupId(int groupId);
    void ForgetDrag();  // Without an order.

    RECORD(SoldierBattleGroupBtn, icon, teamColorImg, name_text, level_text, CurrentCountText, hpBar, RebornBar)

private:
    using Soldiers = SoldierMarch::Soldiers;

    void Created() override;
    void Started() override { StartUpdates(); }
    void OnUpdate() override;
    void ShowLevel();
    void ShowReborn(const SoldierGroupDao& group, int livingCount);

    // In the match's next tick that advances it, so that a paused match takes no orders.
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
    Vector2 _finger;  // Where it was at the last event. It may be elsewhere when the answer comes, and so may the view.
    std::optional<TileIndex> _tileUnderFinger;
    std::optional<TileIndex> _lastDragIndex;
    bool _wasDragged = false;  // Also where there is no map.
    bool _isCalledOff = false;
    bool _isExplained = false;  // The first tap tells how to send them, unless they were sent before.
    std::optional<SoldierMarch> _march;
};
