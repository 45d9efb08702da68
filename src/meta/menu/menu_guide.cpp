#include "meta/menu/menu_guide.h"

#include <algorithm>
#include <utility>

#include "engine/object/scenes.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/mask.h"
#include "engine/ui/core/pointers.h"
#include "engine/ui/core/rect_transform.h"
#include "meta/menu/menu_visit.h"
#include "online/player/match_player.h"

namespace {

bool CanBeTapped(Object& target) {
    const Ref<Button> button = target.GetWithin<Button>();
    if (!button || !button->interactable || !target.IsActive()) return false;
    const Vector2 middle = RectTransform::Of(target).WorldRect().Center();
    // A control that was scrolled out of its list is hidden by the list's mask.
    for (Ref<Object> above = target.Parent(); above; above = above->Parent())
        if (above->Get<Mask>() && !RectTransform::Of(*above).Contains(middle)) return false;
    return true;
}

}  // namespace

// Points the finger at the control that the player needs next.
void MenuGuide::CheckMenuGuideSteps() {
    GuideMoment moment = {GetScope(), PlayerScope(GetScope()), GetScope().Need<EUIViewManager>().GetFrontScreen()};
    const GuidePointer* pointer = FindPointer(moment);
    const bool isDark = pointer && pointer->hasSpotlight && !_goesOwnWay && !moment.Marked(pointer->key);
    // Without a spotlight, a list scrolls to the control only once. Then the player may scroll away from it.
    if (pointer != std::exchange(_pointer, pointer)) _hasFound = false;
    moment.mayScroll = isDark || !_hasFound;
    const Ref<Object> target = pointer ? pointer->Find(moment) : Ref<Object>();
    _hasFound |= bool(target);
    Aim aim;
    if (target && CanBeTapped(*target)) aim = {target, moment.front, isDark};
    if (aim == _aim) return;
    OnRemoveGuideFinger();
    // The old finger exists until the frame ends. The next call shows the new one.
    if (!aim.target || _guideFingerView) return;
    AddGuideFingerViewWithSpotLightTo(*aim.target, aim.isDark);
    _aim = aim;
    _listening = std::make_unique<Owner>();
    aim.target->GetWithin<Button>()->onClick.Listen(*_listening, [this, moment, key = pointer->key] {
        moment.Mark(key);
        OnRemoveGuideFinger();
        _hasFound = false;
    });
    if (!aim.isDark) return;
    GetScope().Need<Pointers>().pressed.Listen(*_listening, [this, target = aim.target](const PointerData& press) {
        if (target && !RectTransform::Of(*target).Contains(press.position)) _goesOwnWay = true;
    });
}

// Finds the first open goal, and removes the reached goals before it. If the goal has an `act`, calls it if no screen
// is open. Returns the control on the front screen that leads to the goal, or null.
const GuidePointer* MenuGuide::FindPointer(const GuideMoment& moment) {
    if (GetScope().Need<EUIViewManager>().IsWaiting() || !GetObject().Get<MenuVisit>()->IsAccountFresh())
        return nullptr;
    const int wins = moment.Count(UserRemoteDataUtils::Key::GAME_WIN_COUNT);
    const bool knowsTheWay = moment.Count(UserRemoteDataUtils::Key::KNOWS_THE_GAME) > 0;
    for (auto goal = _course.begin(); goal != _course.end() && wins >= goal->wins;) {
        const bool isShown =
            (moment.Marked(goal->key) > 0 && !goal->untilReached) || (knowsTheWay && !goal->way.empty());
        const GoalState state = isShown ? GoalState::Reached : goal->state(moment);
        if (state == GoalState::Open) {
            if (goal->act && !moment.front) {
                if (!goal->untilReached) moment.Mark(goal->key);
                goal->act(moment);
            }
            const auto isHere = [&](const GuidePointer& pointer) { return moment.IsInFront(pointer.screen); };
            const auto pointer = std::ranges::find_if(goal->way, isHere);
            return pointer == goal->way.end() ? nullptr : &*pointer;
        }
        if (state == GoalState::Reached) moment.Mark(goal->key);
        goal = state == GoalState::Reached ? _course.erase(goal) : std::next(goal);
    }
    return nullptr;
}

void MenuGuide::AddGuideFingerViewWithSpotLightTo(Object& target, bool spotlight) {
    _guideFingerView = MenuGuideFingerView::Show(target, spotlight, GetScope().Need<EUIViewManager>().PanelHolder());
}

void MenuGuide::OnRemoveGuideFinger() {
    if (_guideFingerView) _guideFingerView->GetObject().Destroy();
    _listening.reset();
    _aim = {};
}
