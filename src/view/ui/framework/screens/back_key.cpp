#include "view/ui/framework/screens/back_key.h"

#include <algorithm>

#include "engine/app/app.h"
#include "engine/object/scenes.h"
#include "engine/ui/core/canvases.h"
#include "engine/ui/core/pointers.h"

BackKey::BackKey(Scope& app) : _app(app) {
    app.Need<EventBus>().Listen<ON_INPUT>(*this, [this](const Input& input) {
        const auto& strokes = input.strokes;
        if (!input.typing && std::ranges::count(strokes, KeyStroke::Escape, &KeyStroke::key) > 0) Press();
    });
}

void BackKey::Press() const {
    const auto& scenes = _app.Need<Scenes>();
    Ref<Object> front;
    for (const Object* root : {&scenes.Root(), &scenes.KeptRoot()}) {
        for (const Ref<CrossButton>& cross : root->GetAllWithin<CrossButton>()) {
            if (IsInReach(cross->GetObject())) front = cross->GetObject();
        }
    }
    Pointers::Execute(PointerEvent::Submit, front, {});
}

bool BackKey::IsInReach(Object& cross) const {
    const RectTransform& area = RectTransform::Of(cross);
    const Ref<Object> hit = _app.Need<Canvases>().Raycast(area.ToScreen(area.GetRect().Center()));
    return Pointers::TakerOf(PointerEvent::Submit, hit, {}).TryGet() == &cross;
}
