/*
 * Shows the chosen option in a caption and offers the others in a list that exists only while it
 * is open. Show builds the list from templates with one toggle for each option, and Hide destroys
 * it, so `_open` alone tells whether it is expanded. Both setters clamp the index and rewrite the
 * caption, and only SetValue raises an event.
 */
#include "engine/ui/controls/dropdown.h"

#include <algorithm>
#include <utility>

#include "engine/base/scope.h"
#include "engine/template/templates.h"
#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/text/label.h"

void Dropdown::SetOptions(std::vector<std::string> options) {
    _options = std::move(options);
    SetValueWithoutNotify(_value);
    if (!IsExpanded()) return;
    // The items of an open list show the old options, so the list is built anew. It stays closed
    // if there are no options now.
    Hide();
    Show();
}

void Dropdown::SetValue(int index) {
    const int before = _value;
    SetValueWithoutNotify(index);
    // Compares after clamping: with 3 options and the value 2, SetValue(7) raises nothing.
    if (_value != before) onValueChanged.Raise(int(_value));
}

void Dropdown::SetValueWithoutNotify(int index) {
    // Without options the inner result is -1, which the outer max turns into 0.
    _value = std::max(std::min(index, int(_options.size()) - 1), 0);
    if (_caption) Write(*_caption, _value);
}

// Opens the list. A click beside the options closes it.
void Dropdown::Show() {
    if (IsExpanded() || _options.empty()) return;
    _open = GetScope().Need<Templates>().Instantiate(_list, GetObject());
    ScrollRect& scroll = *_open->GetWithin<ScrollRect>();
    for (int index = 0; index < int(_options.size()); ++index) AddItem(index, scroll.Content().GetObject());
    scroll.Content().RebuildLayoutNow();
    const float height = scroll.Content().Size().y;
    PlaceSheet(RectTransform::Of(*_open->Child("sheet")), height - scroll.Viewport().Size().y);
    // Centres the current option, taking all items as equally high: for option 5 of 10 in a height
    // of 400 and a viewport of 200, 400 * 5.5 / 10 - 100 = 120.
    scroll.SetOffset({0, height * (float(_value) + 0.5f) / float(_options.size()) - scroll.Viewport().Size().y / 2});
}

void Dropdown::Hide() {
    // Empties `_open` first, so that a nested call returns at once.
    const Ref<Object> list = std::exchange(_open, {});
    if (!list) return;
    list->SetActive(false);
    list->Destroy();
}

// Takes all events while the list is open, so that the page around it cannot scroll.
bool Dropdown::Takes(PointerEvent event, const PointerData& pointer) const {
    return IsExpanded() || Selectable::Takes(event, pointer);
}

void Dropdown::OnPointer(PointerEvent event, const PointerData& pointer) {
    Selectable::OnPointer(event, pointer);
    const bool scrolls = event == PointerEvent::BeginDrag || event == PointerEvent::Wheel;
    if (scrolls && pointer.hit == _open) Hide();
}

// Closes the list when the dropdown can no longer be used.
void Dropdown::Updated() {
    if (IsExpanded() && !(interactable && GetRectTransform().IsInReach())) Hide();
}

void Dropdown::Write(Label& label, int index) const {
    const std::string option = _options.empty() ? "" : _options[size_t(index)];
    label.SetRichText(_optionsAreKeys);
    _optionsAreKeys && !option.empty() ? label.SetKey(option) : label.SetText(option);
}

void Dropdown::AddItem(int index, Object& content) {
    const Ref<Object> item = GetScope().Need<Templates>().Instantiate(_item, content);
    item->name = "item_" + std::to_string(index);
    Write(*item->GetWithin<Label>(), index);
    Toggle& toggle = *item->Get<Toggle>();
    toggle.SetIsOnWithoutNotify(index == _value);
    toggle.onValueChanged.Listen(*this, [this, index](bool) {
        // Closes the list before any event is raised. Listeners of onPicked come last and find the
        // value already set.
        Hide();
        SetValue(index);
        onPicked.Raise(int(index));
    });
    onItemMade.Raise(item);
}

// Shortens a sheet with few options. Opens it upwards if there is too little room below, but more above.
void Dropdown::PlaceSheet(RectTransform& sheet, float hiddenHeight) const {
    // Content of 120 in a viewport of 300 gives -180, which the sheet loses. Longer content leaves
    // its size alone.
    sheet.SetSizeDelta(sheet.SizeDelta() + Vector2{0, std::min(hiddenHeight, 0.0f)});
    const Rect screen = Canvas::RootOf(GetObject())->GetRectTransform().WorldRect();
    if (sheet.WorldRect().y >= screen.y || GetRectTransform().WorldRect().Center().y > screen.Center().y) return;
    sheet.SetPlacement(Anchor::FillTop, -sheet.AnchoredPosition(), sheet.SizeDelta());
    sheet.SetPivot({0.5f, 0});
}
