#pragma once

#include <string>

#include "engine/motion/tween.h"
#include "engine/task/event.h"
#include "engine/ui/core/pointer_handler.h"
#include "engine/ui/core/rect_transform.h"

// The base of controls that are clicked. Clicks only reach a control with a graphic on its object or on a descendant.
class Selectable : public ElementPart, public PointerHandler {
public:
    bool interactable = true;
    std::string reason;                            // Why it is not interactable: a text, or the key of one.
    std::string sound = "sfx_basic_button_click";  // The sound of a click. Empty for silence.
    bool moves = true;                             // Whether it grows under the mouse and shrinks when pressed.
    bool chosen = false;  // Selected, like the tab of the open page. Not grayed out if it is not interactable.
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
