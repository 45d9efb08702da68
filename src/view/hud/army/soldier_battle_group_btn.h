#pragma once

#include <optional>

#include "view/hud/army/group_btn.h"
#include "view/hud/army/soldier_march.h"

struct SoldierGroupDao;

// Dragging the button onto the town sends its soldiers there.
class SoldierBattleGroupBtn : public GroupBtn {
public:
    static constexpr int AllSoldiers = -1;

    Ref<Image> icon, teamColorImg;
    Ref<Label> name_text, level_text, CurrentCountText;
    Ref<ProgressBar> hpBar, RebornBar;

    void SetOperationImage(Ref<Image> cancelImage, Ref<Image> detailImage);
    void InitWithGroupId(int groupId);
    void ForgetDrag();  // Deselects the soldiers and forgets where they were to go.

    RECORD(SoldierBattleGroupBtn, icon, teamColorImg, name_text, level_text, CurrentCountText, hpBar, RebornBar)

private:
    using Soldiers = SoldierMarch::Soldiers;

    void Created() override;
    void Started() override { StartUpdates(); }
    void OnUpdate() override;
    void ShowLevel();
    void ShowReborn(const SoldierGroupDao& group, int livingCount);

    // After each `event`, waits until the match time advances, and then calls `action`.
    void Answer(Event<PointerData>& event, void (SoldierBattleGroupBtn::*action)());
    void OnPointerDown() { SetSoldiersSelected(true); }
    void OnPointerDrag();
    void OnPointerUp();
    void OnPointerClick();
    void CallOff() override;

    void SetSoldiersSelected(bool selected);
    void GroupAllSoldiers();
    void ShowDetailInfo();
    const SoldierGroupDao* Group() const;  // Null for the button of all soldiers.
    Soldiers LivingSoldiers() const;

    Ref<Image> _cancelImage, _detailImage;
    int _groupId = AllSoldiers;
    Color _teamColor;
    // The pixel and the tile under the finger at the event that is being answered.
    Vector2 _finger;
    std::optional<TileIndex> _tileUnderFinger;
    std::optional<TileIndex> _lastDragIndex;
    bool _wasDragged = false;  // True even if the drag was off the map.
    bool _isCalledOff = false;
    bool _isExplained = false;  // True once the player knows how to send soldiers.
    std::optional<SoldierMarch> _march;
};
