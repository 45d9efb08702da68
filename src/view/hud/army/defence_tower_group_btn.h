#pragma once

#include "view/hud/army/group_btn.h"
#include "view/hud/placing/dragged_building.h"

struct DefenceTowerDao;

// The button of one kind of tower. Dragging it onto the town begins to place another tower there.
class DefenceTowerGroupBtn : public GroupBtn {
public:
    Ref<Image> Icon;
    Ref<Label> NameText, LevelText, ChargeCountText;
    Ref<ProgressBar> HpBar, ChargeBar;

    void Init(const DefenceTowerDao& tower, Ref<Image> detailImage);

    RECORD(DefenceTowerGroupBtn, Icon, NameText, LevelText, ChargeCountText, HpBar, ChargeBar)

private:
    void Created() override;
    void Started() override {
        if (_towerId >= 0) StartUpdates();
    }
    void Updated() override;
    void OnUpdate() override;
    void ShowLevel();

    void OnPointerDrag(const PointerData& pointer);
    void OnPointerUp(Vector2 pixel);
    void OnPointerClick();
    void CallOff() override { _wasTaken = true; }  // The dragged building puts itself back.

    const DefenceTowerDao& Tower() const;

    Ref<Image> _detailImage;
    int _towerId = -1;
    Ref<DraggedBuilding> _dragged;
    // If true, the finger takes no other building until it lifts.
    bool _wasTaken = false;
};
