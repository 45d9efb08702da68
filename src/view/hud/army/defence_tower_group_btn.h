#pragma once

#include "view/hud/army/group_btn.h"
#include "view/hud/placing/dragged_building.h"

struct DefenceTowerDao;

// One kind of tower. Dragged onto the town, it begins to place another one there.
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
    void CallOff() override { _wasTaken = true; }  // What is on the land hears the key itself.

    const DefenceTowerDao& Tower() const;

    Ref<Image> _detailImage;
    int _towerId = -1;
    Ref<DraggedBuilding> _dragged;
    bool _wasTaken = false;  // By this finger. What has been called off is not taken again.
};
