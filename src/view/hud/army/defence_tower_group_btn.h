#pragma once

#include "view/hud/army/group_btn.h"

class BuildingPlaceHolder;
struct BuildingConfig;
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
    void Destroyed() override { EndPlaceHolder(); }
    void OnUpdate() override;
    void ShowLevel();

    void OnPointerDrag();
    void MoveToPointer();
    void OnPointerUp();
    void OnPointerClick();
    void StartPlacing();
    void EndPlaceHolder();

    const DefenceTowerDao& Tower() const;

    Ref<Image> _detailImage;
    int _towerId = -1;
    Ref<BuildingPlaceHolder> _tempBuildingPlaceHolder;  // What the player drags about.
};
