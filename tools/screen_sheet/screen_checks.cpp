#include "screen_sheet/screen_checks.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/ui/controls/scrollbar.h"
#include "engine/ui/core/mask.h"
#include "engine/ui/core/pointers.h"
#include "engine/ui/layout/linear_layout_group.h"
#include "engine/ui/text/input_field.h"
#include "engine/ui/text/label.h"

namespace {

constexpr float SmallestTarget = 44, SmallestText = 14;  // In units, which are pixels at 1280 × 720.
constexpr float Rounding = 0.5f;

// Whether the text shows a key in braces, such as "{btn_confirm}", instead of its translation.
bool ShowsBareKey(const std::string& text) {
    for (size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
        const size_t end = text.find_first_of("} \n\"", open + 1);
        if (end != text.npos && text[end] == '}') return true;
    }
    return false;
}

class Inspection {
public:
    explicit Inspection(RectTransform& canvas)
        : _screen(canvas.WorldRect()), _pixelsPerUnit(canvas.GetObject().Scale().x) {
        for (const Ref<RectTransform>& screen : canvas.Children()) Visit(*screen, screen->GetObject().name, false);
    }

    std::vector<std::string> flaws;

private:
    void Visit(const RectTransform& element, const std::string& path, bool clipped) {
        Object& object = element.GetObject();
        const float scale = object.Scale().x / _pixelsPerUnit;
        if (!object.IsActive() || scale <= 0 || element.State().opacity <= 0) return;

        const auto note = [&](const std::string& flaw) { flaws.push_back(fmt::format("{}: {}", path, flaw)); };
        const Ref<Label> label = object.Get<Label>();
        const bool hasText = label && !label->Text().empty();
        const bool isTarget = IsTarget(object);
        if (hasText && label->Overflows() && !IsTypedText(object))
            note(fmt::format("\"{}\" leaves its box", label->Text()));
        if (hasText && label->FontSize() < SmallestText) note(fmt::format("a text of size {}", label->FontSize()));
        if (hasText && !IsTypedText(object) && ShowsBareKey(label->Text())) note("shows " + label->Text());
        if (isTarget && TargetSize(element) * scale < SmallestTarget - Rounding)
            note(fmt::format("a target of only {:.0f}", TargetSize(element) * scale));
        if ((hasText || isTarget) && !clipped && !IsOnScreen(element)) note("lies off the screen");
        if (const float excess = ExcessOfChildren(element); excess > Rounding)
            note(fmt::format("its children are {:.0f} longer than it", excess));

        for (const Ref<RectTransform>& child : element.Children())
            Visit(*child, path + "/" + child->GetObject().name, clipped || object.Get<Mask>());
    }

    // Whether this is the text that a player types into a field.
    static bool IsTypedText(const Object& object) {
        const Ref<InputField> field = object.Parent()->Get<InputField>();
        return field && field->TextLabel() == object.Get<Label>();
    }

    static bool IsTarget(Object& object) {
        if (object.Get<Scrollbar>()) return false;  // Scrollbars may be thin: players can drag the list.
        const auto takes = [&](PointerEvent event) { return Pointers::TakerOf(event, object, {}).TryGet() == &object; };
        return takes(PointerEvent::Click) || takes(PointerEvent::Down);
    }

    // By how much the children of a row or column are longer than the element.
    // 0 for a masked element, whose children scroll, and for a centred row, which may spread like a hand of cards.
    static float ExcessOfChildren(const RectTransform& element) {
        const Ref<LinearLayoutGroup> group = element.GetObject().Get<LinearLayoutGroup>();
        if (!group || element.GetObject().Get<Mask>()) return 0;
        const Axis axis = group->Direction();
        const float length = Along(axis, element.Size());
        const bool isCentredRow = axis == Axis::Horizontal && Anchors::Of(group->ChildAlignment()).Middle().x == 0.5f;
        if (isCentredRow || length <= 0) return 0;
        float children = -group->Spacing();
        for (const Ref<RectTransform>& child : element.Children())
            if (child->IsInLayout()) children += Along(axis, child->Size()) + group->Spacing();
        return children - length;
    }

    // The shorter side of a target, with the widest touch margin of its graphics.
    static float TargetSize(const RectTransform& element) {
        float margin = 0;
        for (const Ref<Graphic>& graphic : element.GetObject().GetAll<Graphic>())
            margin = std::max(margin, graphic->touchMargin);
        return std::min(element.Size().x, element.Size().y) + 2 * margin;
    }

    bool IsOnScreen(const RectTransform& element) const {
        const Rect whole = element.WorldRect();
        const Vector2 hidden = whole.Size() - Intersection(whole, _screen).Size();
        return std::max(hidden.x, hidden.y) <= Rounding;
    }

    const Rect _screen;
    const float _pixelsPerUnit;
};

}  // namespace

std::vector<std::string> FlawsOf(Object& canvas) { return Inspection(RectTransform::Of(canvas)).flaws; }
