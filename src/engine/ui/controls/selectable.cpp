/*
 * Gives clickable controls their press animation, sounds and refusals. OnPointer keeps the hover
 * flag and the press count, from which Press and Relax set `_swell`, and Amend passes that on for
 * drawing. A click ends either in Clicked, which derived controls override, or in Refuse.
 */
#include "engine/ui/controls/selectable.h"

#include <algorithm>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"
#include "engine/ui/controls/ui_feedback.h"

namespace {

constexpr const char* RefusalSound = "basic_button_click_negative";
constexpr float RelaxSeconds = 0.16f;

}  // namespace

void Selectable::SetInteractable(bool isInteractable, std::string whyNot) {
    interactable = isInteractable;
    reason = std::move(whyNot);
}

void Selectable::Amend(ElementState& state) const {
    state.gray |= !interactable && !chosen;
    if (moves) state.swell *= _swell;
}

// Relies on the order of PointerEvent: drags and the wheel come after Submit and are left to other
// handlers.
bool Selectable::Takes(PointerEvent event, const PointerData&) const { return event <= PointerEvent::Submit; }

void Selectable::OnPointer(PointerEvent event, const PointerData&) {
    switch (event) {
        case PointerEvent::Enter:
        case PointerEvent::Exit:
            _hovered = event == PointerEvent::Enter;
            return Relax();
        case PointerEvent::Down:
            return Press();
        case PointerEvent::Up:
            // An Up without a counted Down must not make the count negative, or the next press
            // would not register.
            _presses = std::max(_presses - 1, 0);
            return Relax();
        case PointerEvent::Click:
        case PointerEvent::Submit:
            if (!interactable) return Refuse();
            Sound(sound);
            return Clicked();
        default:
            return;
    }
}

void Selectable::Sound(const std::string& key) const {
    if (!key.empty()) GetScope().Need<UiFeedback>().sound.Raise(key);
}

void Selectable::Press() {
    ++_presses;
    _relaxing.Kill();
    // A control of 100 by 40 shrinks to 1 - 12 / 150 = 0.92, or to 0.968 if it is not
    // interactable.
    _swell = 1 - Play() * (interactable ? 1 : 0.4f);
}

void Selectable::Relax() {
    // Stays shrunk until the last press is released, even if the pointer enters or leaves
    // meanwhile.
    if (IsPressed()) return;
    // Two tweens must not write `_swell` at the same time.
    _relaxing.Kill();
    const float rest = _hovered && interactable ? 1 + Play() / 2 : 1;
    _relaxing = GetScope().Need<Tweens>().To(*this, _swell, rest, RelaxSeconds).Eased(EaseKind::OutBack).Unscaled();
}

void Selectable::Refuse() {
    if (chosen) return;
    Sound(RefusalSound);
    if (!reason.empty()) GetScope().Need<UiFeedback>().refusal.Raise(reason);
    onRefused.Raise();
}

// Returns by how much a press shrinks the control, as a part of its size.
float Selectable::Play() const {
    const Vector2 size = GetRectTransform().Size();
    // Takes 12 units off the longer side, such as 4% of 300. The floor of 150 limits the shrinking
    // of small controls to 8%.
    return 12 / std::max({size.x, size.y, 150.0f});
}
