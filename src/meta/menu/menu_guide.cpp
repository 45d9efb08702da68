#include "meta/menu/menu_guide.h"

#include <algorithm>

#include "engine/object/scenes.h"
#include "engine/ui/controls/button.h"
#include "meta/menu/menu_visit.h"
#include "online/player/match_player.h"

namespace {

// Null for what cannot be tapped now.
Ref<Object> FindTarget(const GuidePointer& pointer, const GuideMoment& moment) {
    const Ref<Object> target = pointer.Find(moment);
    const Ref<Button> button = target ? target->GetWithin<Button>() : Ref<Button>();
    return button && button->interactable && target->IsActive() ? target : Ref<Object>();
}

}  // namespace

// The dark around a control keeps all other taps away, so it comes only until the player has found the control once.
void MenuGuide::CheckMenuGuideSteps() {
    const GuideMoment moment = {GetScope(), PlayerScope(GetScope()),
                                GetScope().Need<EUIViewManager>().GetFrontScreen()};
    const GuidePointer* pointer = FindPointer(moment);
    Aim aim;
    if (pointer)
        aim = {FindTarget(*pointer, moment), moment.front, pointer->hasSpotlight && !moment.Marked(pointer->key)};
    if (aim == _aim) return;
    OnRemoveGuideFinger();
    if (!aim.target || _guideFingerView) return;  // The last finger goes at the end of the frame.
    AddGuideFingerViewWithSpotLightTo(*aim.target, aim.isDark);
    _aim = aim;
    _listening = std::make_unique<Owner>();
    aim.target->GetWithin<Button>()->onClick.Listen(*_listening, [this, moment, key = pointer->key] {
        moment.Mark(key);
        OnRemoveGuideFinger();
    });
}

// On the way to the first goal that is open. Elsewhere the player is left alone.
const GuidePointer* MenuGuide::FindPointer(const GuideMoment& moment) {
    if (GetScope().Need<EUIViewManager>().IsWaiting() || !GetObject().Get<MenuVisit>()->IsAccountFresh())
        return nullptr;
    const int wins = moment.Count(UserRemoteDataUtils::Key::GAME_WIN_COUNT);
    for (auto goal = _course.begin(); goal != _course.end() && wins >= goal->wins;) {
        const bool isShown = moment.Marked(goal->key) > 0 && !goal->untilReached;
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
