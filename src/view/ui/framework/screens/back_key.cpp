#include "view/ui/framework/screens/back_key.h"

#include <algorithm>

#include "engine/app/app.h"
#include "engine/object/scenes.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/pointers.h"
#include "engine/ui/text/input_field.h"
#include "view/ui/framework/screens/screen_base.h"

BackKey::BackKey(Scope& app) : _app(app) {
    app.Need<EventBus>().Listen<ON_INPUT>(*this, [this](const Input& input) {
        const auto& strokes = input.strokes;
        if (std::ranges::count(strokes, KeyStroke::Escape, &KeyStroke::key) > 0 && !IsForField()) Press();
    });
}

// Whether the focused field takes the key. If the player has not used the field yet, the key closes its window.
bool BackKey::IsForField() const {
    const Ref<InputField> field = _app.Need<TypingFocus>().field;
    if (!field || !field->IsFocused()) return false;
    Ref<Object> window = field->GetObject();
    while (window && !window->Get<ScreenBase>()) window = window->Parent();
    return field->IsInUse() || !window;
}

// Ignores the second half of a double press, which would close the screen below as well.
void BackKey::Press() {
    constexpr double Rest = 0.4;
    const double now = _app.Need<FrameClock>().UnscaledTime();
    if (now < _restsUntil) return;
    _restsUntil = now + Rest;
    // First closes open tips and menus, because they are in front.
    if (pressedBeside.HasListeners()) return pressedBeside.Raise();
    const auto& scenes = _app.Need<Scenes>();
    Ref<Object> front;
    for (const Object* root : {&scenes.Root(), &scenes.KeptRoot()}) {
        for (const Ref<CrossButton>& cross : root->GetAllWithin<CrossButton>()) {
            if (IsInReach(cross->GetObject())) front = cross->GetObject();
        }
    }
    if (!front) front = FindBlocker();
    front ? Pointers::Execute(PointerEvent::Submit, front, {}) : pressedWithNothingOpen.Raise();
}

// A blocker is the button that catches presses beside a view. Returns the front view's blocker if pressing it closes
// the view, or tells the player why it is disabled. Otherwise returns null.
Ref<Object> BackKey::FindBlocker() const {
    const Ref<Object> hit = _app.Need<Canvases>().Raycast({1, 1});
    const Ref<Button> button = hit ? hit->Get<Button>() : Ref<Button>();
    if (!button) return {};
    const bool closes = button->onClick.HasListeners() && hit->Parent() && hit->Parent()->Get<ScreenBase>();
    return closes || !button->interactable ? hit : Ref<Object>();
}

bool BackKey::IsInReach(Object& button) const {
    const RectTransform& area = RectTransform::Of(button);
    const Ref<Object> hit = _app.Need<Canvases>().Raycast(area.ToScreen(area.GetRect().Center()));
    return Pointers::TakerOf(PointerEvent::Submit, hit, {}).TryGet() == &button;
}
