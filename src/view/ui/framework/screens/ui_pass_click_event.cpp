/*
 * Lets a blocker hand presses, releases and taps to the object directly behind it, and closes
 * screens at a press beside them. PassPress looks up that object and remembers it; PassRelease and
 * PassClick then work with what it stored, so a press must come first.
 */
#include "view/ui/framework/screens/ui_pass_click_event.h"

#include <algorithm>
#include <utility>

#include "engine/object/is_part_of.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/pointers.h"
#include "engine/ui/core/rect_transform.h"
#include "view/ui/framework/screens/back_key.h"
#include "view/ui/framework/screens/screen_base.h"

bool UIPassClickEvent::Takes(PointerEvent event, const PointerData&) const {
    return event == PointerEvent::Down || event == PointerEvent::Up || event == PointerEvent::Click;
}

void UIPassClickEvent::OnPointer(PointerEvent event, const PointerData& pointer) {
    if (event == PointerEvent::Click) return PassClick(pointer);
    // A new press also releases an older one first, in case its release never arrived.
    PassRelease(pointer);
    if (event == PointerEvent::Down) PassPress(pointer);
}

// Passes a press to the next object behind the blocker.
void UIPassClickEvent::PassPress(PointerData pointer) {
    const std::vector<Ref<Object>> hits = GetScope().Need<Canvases>().RaycastAll(pointer.position);
    const auto own = std::ranges::find(hits, Ref(GetObject()));
    // For the hits blocker, A, B this picks A. If the blocker is the last hit or not among them,
    // the result is null.
    pointer.hit = _behind = hits.end() - own > 1 ? own[1] : Ref<Object>();
    // Something behind can be dragged, such as a scrolling list, so the whole press moves over to
    // it. The blocker gets its Submit now, as the press leaves it here.
    if (Pointers::TakerOf(PointerEvent::BeginDrag, _behind, pointer)) {
        Pointers::Execute(PointerEvent::Submit, GetObject(), pointer);
        return GetScope().Need<Pointers>().PassPressOn(pointer.finger, _behind);
    }
    _pressed = Pointers::TakerOf(PointerEvent::Down, _behind, pointer);
    Pointers::Execute(PointerEvent::Down, _pressed, pointer);
}

void UIPassClickEvent::PassRelease(const PointerData& pointer) {
    // The exchange empties _pressed, so one press gets at most one release.
    Pointers::Execute(PointerEvent::Up, std::exchange(_pressed, {}), pointer);
}

// Passes the tap as a click or as a submit, never as both.
void UIPassClickEvent::PassClick(PointerData pointer) const {
    // The tap counts only if the object noted at the press still lies under the pointer.
    if (std::ranges::count(GetScope().Need<Canvases>().RaycastAll(pointer.position), _behind) == 0) return;
    pointer.hit = _behind;
    for (const PointerEvent event : {PointerEvent::Click, PointerEvent::Submit}) {
        if (const Ref<Object> taker = Pointers::TakerOf(event, _behind, pointer))
            return Pointers::Execute(event, taker, pointer);
    }
}

void CloseAtPressBeside(ScreenBase& screen, Ref<Object> opener) {
    const auto closeBeside = [self = Ref(screen), opener](const PointerData& press) {
        // A press on the opener is left to the opener. Closing here could let the same tap open
        // the screen again.
        const bool isOnOpener = opener && RectTransform::Of(*opener).Contains(press.position);
        if (!isOnOpener && !IsPartOf(press.hit, self->GetObject())) self->Close();
    };
    screen.GetScope().Need<Pointers>().pressed.Listen(screen, closeBeside);
    auto* backKey = screen.GetScope().Find<BackKey>();
    if (!backKey) return;
    backKey->pressedBeside.Listen(screen, [self = Ref(screen)] { self->Close(); });
    // A closed screen may live on for its death animation, and must not answer the back key during
    // that time.
    screen.closing.Listen(*backKey, [backKey, &screen] { backKey->pressedBeside.Erase(screen); });
}
