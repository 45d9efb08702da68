#include "view/hud/placing/wall_confirm_view.h"

#include <cmath>

#include "engine/object/get_or_add.h"
#include "engine/template/templates.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/core/event_trigger.h"
#include "engine/ui/text/label.h"
#include "sim/building/building_events.h"
#include "sim/map/map_algorithms.h"
#include "view/guide/guide_mark.h"
#include "view/guide/guide_system.h"
#include "view/hud/placing/wall_price.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/camera/camera_util.h"
#include "view/ui/framework/screens/double_tap_shield.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/flying/flying_icon_holder.h"
#include "view/ui/widgets/hints/hint_view.h"

using MapAlgorithms::NeighborOffsetList4;

namespace {

constexpr const char* FirstPiece = "wall_first_piece";  // Says why the first piece cannot be removed.

void BindToWall(const Component& view, Button& button, const Ref<WallPlaceHolder>& wall,
                void (WallPlaceHolder::*action)()) {
    button.onClick.Listen(view, [&view, &wall, action] {
        if (!wall) return;  // The views outlast the wall until the end of the frame.
        ((*wall).*action)();
        if (!wall) DoubleTapShield::Raise(view.GetScope());  // A second tap must not hit the buttons that reappear.
    });
}

}  // namespace

void WallConfirmView::Created() {
    _view = &GetScope().Get<CameraUtil>();
    for (size_t direction = 0; direction < arrowBtns.size(); ++direction)
        BindStep(*arrowBtns[direction], int(direction));
    BindStep(*rollBackBtn, RollBackStep);
    rollBackBtn->reason = FirstPiece;
    BindHandle();
    BindToWall(*this, *confirmBtn, _wall, &WallPlaceHolder::OnConfirm);
    BindToWall(*this, *cancelBtn, _wall, &WallPlaceHolder::OnCancel);
    // Hidden in lessons, which use the same buttons at the rim of the screen.
    operationBtnRoot->SetActive(!GetScope().Get<GuideSystem>().IsInGuideScene());
    GetScope().Need<EventBus>().Listen<ON_GAME_OVER>(*this, [this](const GameOverArg&) {
        if (_wall) _wall->OnCancel();
    });
}

void WallConfirmView::BindStep(Button& button, int step) {
    const Ref<EventTrigger> trigger = button.GetObject().Add<EventTrigger>();
    trigger->onDown.Listen(*this, [this, step](const PointerData&) {
        _heldStep = step;
        _hasRepeated = false;
        _nextRepeat = GetScope().Need<FrameClock>().UnscaledTime() + longPressDelayTime;
    });
    trigger->onUp.Listen(*this, [this](const PointerData&) { _heldStep = NoStep; });
    button.onClick.Listen(*this, [this, step] {
        if (!_hasRepeated) MakeStep(step);
    });
    if (step == RollBackStep) return;
    trigger->onDrag.Listen(*this, [this, step](const PointerData& pointer) { Drag(step, pointer.position); });
    trigger->onEndDrag.Listen(*this, [this](const PointerData&) { EndDrag(); });
}

void WallConfirmView::BindHandle() {
    centerBtn->onClick.Listen(*this, [this] { HintView::ShowHint(GetScope(), WallPlaceHolder::HowToDrag); });
    const Ref<EventTrigger> trigger = centerBtn->GetObject().Add<EventTrigger>();
    trigger->onDrag.Listen(*this, [this](const PointerData& pointer) {
        Drag(DirectionOf(pointer.position - pointer.pressPosition), pointer.position);
    });
    trigger->onEndDrag.Listen(*this, [this](const PointerData&) { EndDrag(); });
}

void WallConfirmView::Updated() {
    if (!_wall) return;
    RepeatHeldStep();
    PlaceButtons();
    rollBackBtn->interactable = _wall->CanRollBack();
    confirmBtn->SetInteractable(_wall->CanConfirm());
}

void WallConfirmView::MakeStep(int step) {
    if (!_wall || _isDragging) return;
    step == RollBackStep ? _wall->RollBack() : _wall->OnMoveByIndex(step);
}

void WallConfirmView::RepeatHeldStep() {
    const double now = GetScope().Need<FrameClock>().UnscaledTime();
    if (_heldStep == NoStep || now < _nextRepeat) return;
    _nextRepeat = now + longPressHitDuration;
    _hasRepeated = true;
    MakeStep(_heldStep);
}

void WallConfirmView::Drag(int direction, Vector2 pixel) {
    _isDragging = true;
    if (_wall) _wall->OnDrag(direction, _view->GetScreenWorldPosition(pixel, 1));
}

void WallConfirmView::EndDrag() {
    GetScope().Need<AudioManager>().Play("sfx_basic_button_click");
    _isDragging = false;
    if (_wall) _wall->OnDragEnd();
}

// The index of the arrow whose direction is nearest to the drag.
int WallConfirmView::DirectionOf(Vector2 way) const {
    const Vector3 middle = centerBtn->GetObject().Position();
    int nearest = 0;
    float likeness = -2;
    for (size_t direction = 0; direction < arrowBtns.size(); ++direction) {
        const Vector3 offset = arrowBtns[direction]->GetObject().Position() - middle;
        const float cosine = Dot(Normalized(Vector2{offset.x, offset.y}), Normalized(way));
        if (cosine <= likeness) continue;
        likeness = cosine;
        nearest = int(direction);
    }
    return nearest;
}

// Each arrow points towards a neighbouring tile, however the camera is turned.
void WallConfirmView::PlaceButtons() {
    const Vector3 head = MapAlgorithms::GetTilePositionByTileIndex(_wall->Head());
    const Vector3 middle = _view->WorldToScreenPoint(head);
    const float unit = CanvasUtil::GameCanvas(GetScope())->ScaleFactor();
    for (size_t direction = 0; direction < arrowBtns.size(); ++direction) {
        const TileIndex offset = NeighborOffsetList4[direction];
        const Vector3 next = _view->WorldToScreenPoint(head + Vector3{float(offset.x), 0, float(offset.y)});
        const Vector2 way = Normalized(Vector2{next.x - middle.x, next.y - middle.y});
        Object& arrow = arrowBtns[direction]->GetObject();
        arrow.SetPosition(middle + Vector3{way.x, way.y, 0} * (arrowDistance * unit));
        const float turn = Degrees(std::atan2(way.y, way.x)) + 90;  // The icon points down.
        arrow.Child("icon")->SetLocalRotation(Quaternion::FromEuler({0, 0, turn}));
    }
    centerBtn->GetObject().SetPosition(middle);
    operationBtnRoot->SetPosition(middle);
}

void WallConfirmStaticView::Created() {
    Object& advice = *GetObject().Child("guide_hint_text");
    advice.SetActive(!GetScope().Get<GuideSystem>().IsInGuideScene());
    advice.GetWithin<Label>()->SetKey("wall_confirm_drag");
    Object& buttons = *GetObject().Child("btn_holder");
    _rollBackBtn = buttons.Child("btn_square_rollback")->Get<Button>();
    _rollBackBtn->reason = FirstPiece;
    _confirmBtn = buttons.Child("btn_Confirm")->Get<Button>();
    _confirmBtn->reason = "guide_at_the_hand";  // The answer to a tap while a lesson requires another wall.
    BindToWall(*this, *_rollBackBtn, _wall, &WallPlaceHolder::RollBack);
    BindToWall(*this, *_confirmBtn, _wall, &WallPlaceHolder::OnConfirm);
    BindToWall(*this, *buttons.Child("btn_square_cancle")->Get<Button>(), _wall, &WallPlaceHolder::OnCancel);
    _confirmBtn->GetObject().Add<GuideMark>()->markType = GuideMarkType::WallConfirmButton;
    auto& panels = GetScope().Need<PanelSystem>();
    panels.HideGameUI(panels.groupBtnHolder);
}

void WallConfirmStaticView::Destroyed() {
    auto& panels = GetScope().Need<PanelSystem>();
    panels.ReleaseGameUI(panels.groupBtnHolder);
}

void WallConfirmStaticView::Updated() {
    if (!_wall) return;
    _rollBackBtn->interactable = _wall->CanRollBack();
    _confirmBtn->interactable = _wall->CanConfirm();
}

void ShowWallConfirmViews(WallPlaceHolder& wall) {
    Scope& scene = wall.GetScope();
    auto& templates = scene.Need<Templates>();
    const Ref<Object> steering = templates.Instantiate("wall_confirm_view", FlyingIconHolder::In(scene)->GetObject());
    steering->Get<WallConfirmView>()->Init(wall);
    const Ref<Object> atRim =
        templates.Instantiate("building_confirm_static_view", *scene.Need<PanelSystem>().panelHolder);
    GetOrAddComponent<WallConfirmStaticView>(*atRim)->Init(wall);
    wall.views = {steering, atRim};
    if (scene.Get<GuideSystem>().IsInGuideScene()) return;
    wall.views.push_back(templates.Instantiate("wall_price", *scene.Need<PanelSystem>().panelHolder));
    wall.views.back()->Get<WallPrice>()->Init(wall);
}
