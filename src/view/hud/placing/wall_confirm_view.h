#pragma once

#include <vector>

#include "engine/ui/controls/button.h"
#include "view/hud/placing/wall_place_holder.h"

class CameraUtil;

// The controls at a wall's last piece.
class WallConfirmView : public Component {
public:
    std::vector<Ref<Button>> arrowBtns;  // In the order of NeighborOffsetList4.
    Ref<Button> centerBtn, rollBackBtn, confirmBtn, cancelBtn;
    Ref<Object> operationBtnRoot;
    float arrowDistance = 84;           // From the wall's last piece, in units of the canvas.
    float longPressDelayTime = 1;       // Seconds until a held button repeats.
    float longPressHitDuration = 0.2f;  // Seconds between repetitions.

    void Init(WallPlaceHolder& wall) { _wall = wall; }

    RECORD(WallConfirmView, arrowBtns, centerBtn, rollBackBtn, confirmBtn, cancelBtn, operationBtnRoot, arrowDistance,
           longPressDelayTime, longPressHitDuration)

private:
    static constexpr int RollBackStep = 4, NoStep = -1;  // Steps from 0 to 3 are directions.

    void Created() override;
    void Updated() override;

    void BindStep(Button& button, int step);
    void BindHandle();
    void MakeStep(int step);
    void RepeatHeldStep();
    void Drag(int direction, Vector2 pixel);
    void EndDrag();
    int DirectionOf(Vector2 way) const;
    void PlaceButtons();

    const CameraUtil* _view = nullptr;
    Ref<WallPlaceHolder> _wall;
    bool _isDragging = false;
    int _heldStep = NoStep;
    double _nextRepeat = 0;
    bool _hasRepeated = false;  // If true, releasing the button makes no further step.
};

// The buttons at the rim of the screen that confirm a wall, remove its last piece or cancel it.
class WallConfirmStaticView : public Component {
public:
    void Init(WallPlaceHolder& wall) { _wall = wall; }

private:
    void Created() override;
    void Destroyed() override;
    void Updated() override;

    Ref<Button> _rollBackBtn, _confirmBtn;
    Ref<WallPlaceHolder> _wall;
};

// Shows the controls of a wall until it is confirmed or cancelled.
void ShowWallConfirmViews(WallPlaceHolder& wall);
