#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/selectable.h"
#include "engine/ui/core/graphic.h"

class Toggle;

// Keeps at most one of its toggles on.
// A toggle joins the group on its parent object, or names a group further above.
class ToggleGroup : public Component {
public:
    // Whether the player may switch all toggles off.
    // If false, and all are off at the start, the first one is switched on.
    bool allowSwitchOff = false;
    Event<int> onChosen;

    // The index of the chosen toggle, or -1.
    int Chosen() const;
    void Choose(int index);
    std::vector<Ref<Toggle>> Toggles() const;

    RECORD(ToggleGroup, allowSwitchOff, onChosen)

private:
    void Started() override;
};

// A check box if it is linked to a checkmark, or a tab if it is linked to a page.
class Toggle : public Selectable {
public:
    Event<bool> onValueChanged;

    bool IsOn() const { return _isOn; }
    void SetIsOn(bool on) { Switch(on, true); }
    void SetIsOnWithoutNotify(bool on) { Switch(on, false); }

    Ref<ToggleGroup> Group() const;

private:
    void Created() override { Show(); }
    void Clicked() override;

    void Switch(bool on, bool notify);
    void Show();

    bool _isOn = false;
    Ref<ToggleGroup> _group;
    Ref<Object> _checkmark, _page;  // Active while the toggle is on.
    Ref<Graphic> _tinted;
    std::string _onColor = "white", _offColor = "white";

public:
    RECORD_OF_BASE(Toggle, Selectable, onValueChanged, _isOn, _group, _checkmark, _page, _tinted, _onColor, _offColor)
};
