#include "engine/ui/ui_components.h"

#include "engine/template/component_types.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/dropdown.h"
#include "engine/ui/controls/recycling_list.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/core/canvas.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/event_trigger.h"
#include "engine/ui/core/image.h"
#include "engine/ui/core/mask.h"
#include "engine/ui/layout/content_fitter.h"
#include "engine/ui/layout/grid_layout_group.h"
#include "engine/ui/layout/layout_element.h"
#include "engine/ui/layout/linear_layout_group.h"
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
    components.Register<HorizontalLayoutGroup>("Row");
    components.Register<VerticalLayoutGroup>("Column");
    components.Register<GridLayoutGroup>("Grid");
    components.Register<LayoutElement>("LayoutElement");
    components.Register<ContentFitter>("ContentFitter");
    components.Register<Button>("Button");
    components.Register<Toggle>("Toggle");
    components.Register<ToggleGroup>("ToggleGroup");
    components.Register<Slider>("Slider");
    components.Register<Dropdown>("Dropdown");
    components.Register<Scrollbar>("Scrollbar");
    components.Register<ScrollRect>("ScrollRect");
    components.Register<RecyclingList>("RecyclingList");
}
