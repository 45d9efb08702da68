#pragma once

#include <string>
#include <vector>

#include "engine/ui/controls/selectable.h"

class Label;

// A choice between several texts.
class Dropdown : public Selectable {
public:
    Event<int> onValueChanged;
    Event<int> onPicked;            // Raised when the player picks an option, even the current one.
    Event<Ref<Object>> onItemMade;  // Raised for each new item of the list. Its sibling index is the option's index.

    // Plain texts without markup. If the template sets "optionsAreKeys", they are keys of texts.
    const std::vector<std::string>& Options() const { return _options; }
    void SetOptions(std::vector<std::string> options);

    int Value() const { return _value; }
    void SetValue(int index);
    void SetValueWithoutNotify(int index);

    void Show();
    void Hide();
    bool IsExpanded() const { return bool(_open); }

    bool Takes(PointerEvent event, const PointerData& pointer) const override;
    void OnPointer(PointerEvent event, const PointerData& pointer) override;

private:
    void Created() override { SetValueWithoutNotify(_value); }
    void Updated() override;
    void Disabled() override { Hide(); }
    void Clicked() override { IsExpanded() ? Hide() : Show(); }

    void Write(Label& label, int index) const;
    void AddItem(int index, Object& content);
    void PlaceSheet(RectTransform& sheet, float hiddenHeight) const;

    std::vector<std::string> _options;
    bool _optionsAreKeys = false;
    int _value = 0;
    Ref<Label> _caption;
    std::string _list = "kit_dropdown_list";  // A template whose child "sheet" contains a ScrollRect.
    std::string _item = "kit_dropdown_item";  // A template with a Toggle and a Label.
    Ref<Object> _open;

public:
    RECORD_OF_BASE(Dropdown, Selectable, onValueChanged, _options, _optionsAreKeys, _value, _caption, _list, _item)
};
