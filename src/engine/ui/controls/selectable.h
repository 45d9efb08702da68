#pragma once

#include <string>

#include "engine/motion/tween.h"
#include "engine/task/event.h"
#include "engine/ui/core/pointer_handler.h"
#include "engine/ui/core/rect_transform.h"

// What all controls share: it swells under the mouse, gives way when it is pressed, and sounds when it is clicked. One
// that is not interactable is gray, and tells why at a click. It needs a graphic, on its object or below, to be hit.
class Selectable : public ElementPart, public PointerHandler {
public:
    bool interactable = true;
    std::string reason;                            // Why not: a text, or the key of one.
    std::string sound = "sfx_basic_button_click";  // Empty for silence.
    bool moves = true;                             // Off for a cover, or for what has a motion of its own.
    bool chosen = false;                           // As the open tab: nothing is amiss when it is not interactable.
    Event<> onRefused;

    void SetInteractable(bool isInteractable, std::string whyNot = {});
    bool IsPressed() const { return _presses > 0; }

    void Amend(ElementState& state) const override;
    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

    RECORD(Selectable, interactable, reason, sound, moves, onRefused)

protected:
    virtual void Clicked() {}
    void Sound(const std::string& key) const;

private:
    void Press();
    void Relax();
    void Refuse();
    float Play() const;

    int _presses = 0;
    bool _hovered = false;
    float _swell = 1;
    Tween _relaxing;
};
