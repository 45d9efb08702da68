/*
 * Passes the toolkit's component types to the two registries: a first batch that also registers
 * handlers, then four types under explicit names.
 */
#include "engine/ui/ui_components.h"

#include "engine/template/register_all.h"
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

void RegisterToolkitComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<RectTransform, Canvas, CanvasGroup, Image, RawImage, Mask, EventTrigger, InputField, Label,
                LayoutElement, ContentFitter, Button, Toggle, ToggleGroup, Slider, Dropdown, Scrollbar, ScrollRect,
                RecyclingList>(components, handlers);
    // These four go to `components` alone, each under a name that differs from its class name. The
    // string is the name the registry receives, so renaming the class leaves it as it is, while
    // changing the string changes what has to be asked for.
    components.Register<Graphic>("TouchArea");
    components.Register<HorizontalLayoutGroup>("Row");
    components.Register<VerticalLayoutGroup>("Column");
    components.Register<GridLayoutGroup>("Grid");
}
