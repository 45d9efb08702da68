/*
 * Switches toggles and keeps those of a group exclusive. Clicks and setters end in Switch, which
 * turns the others off, updates the linked objects and then notifies. Groups store no list or
 * index: both are worked out from the toggles on each call.
 */
#include "engine/ui/controls/toggle.h"

#include <algorithm>

#include "engine/base/scope.h"

int ToggleGroup::Chosen() const {
    const std::vector<Ref<Toggle>> toggles = Toggles();
    const auto chosen = std::ranges::find_if(toggles, [](const Ref<Toggle>& toggle) { return toggle->IsOn(); });
    return chosen == toggles.end() ? -1 : int(chosen - toggles.begin());
}

void ToggleGroup::Choose(int index) {
    const std::vector<Ref<Toggle>> toggles = Toggles();
    if (index >= 0 && index < int(toggles.size())) toggles[size_t(index)]->SetIsOn(true);
}

std::vector<Ref<Toggle>> ToggleGroup::Toggles() const {
    std::vector<Ref<Toggle>> toggles = GetObject().GetAllWithin<Toggle>();
    // Drops toggles further below that belong to another group, so indices count only this group's
    // own.
    std::erase_if(toggles, [this](const Ref<Toggle>& toggle) { return toggle->Group().TryGet() != this; });
    return toggles;
}

void ToggleGroup::Started() {
    if (!allowSwitchOff && Chosen() < 0) Choose(0);
}

Ref<ToggleGroup> Toggle::Group() const {
    const Ref<Object> parent = GetObject().Parent();
    // A group that is named explicitly wins over the one on the parent.
    return _group || !parent ? _group : parent->Get<ToggleGroup>();
}

void Toggle::Clicked() {
    const Ref<ToggleGroup> group = Group();
    // The chosen toggle can't be clicked off here, but SetIsOn(false) still works.
    if (_isOn && group && !group->allowSwitchOff) return;
    SetIsOn(!_isOn);
}

void Toggle::Switch(bool on, bool notify) {
    if (on == _isOn) return;
    // Must be set before the others go off: each of them then finds a chosen toggle in the group
    // and doesn't raise onChosen with -1.
    _isOn = on;
    const Ref<ToggleGroup> group = Group();
    if (on && group) {
        for (const Ref<Toggle>& other : group->Toggles()) {
            if (other && other.TryGet() != this) other->Switch(false, notify);
        }
    }
    Show();
    if (!notify) return;
    onValueChanged.Raise(on);
    // Raises once for a change of choice, with the new index, or with -1 when the last toggle went
    // off.
    if (group && (on || group->Chosen() < 0)) group->onChosen.Raise(group->Chosen());
}

void Toggle::Show() {
    if (_checkmark) _checkmark->SetActive(_isOn);
    if (_page) _page->SetActive(_isOn);
    if (_tinted) _tinted->SetThemeColor(_isOn ? _onColor : _offColor);
}
