#include "engine/ui/ui_components.h"

#include "engine/template/component_types.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/event_trigger.h"
#include "engine/ui/core/image.h"
#include "engine/ui/core/mask.h"
#include "engine/ui/text/input_field.h"
#include "engine/ui/text/label.h"

void RegisterToolkitComponents(ComponentTypes& components) {
    components.Register<RectTransform>("RectTransform");
    components.Register<Canvas>("Canvas");
    components.Register<CanvasGroup>("CanvasGroup");
    components.Register<Graphic>("TouchArea");
    components.Register<Image>("Image");
    components.Register<RawImage>("RawImage");
    components.Register<Mask>("Mask");
    components.Register<EventTrigger>("EventTrigger");
    components.Register<InputField>("InputField");
    components.Register<Label>("Label");
}
