#include "engine/template/register_all.h"
#include "view/ui/framework/adaptation/auto_canvas_scaler.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/adaptation/orientation_adapters.h"
#include "view/ui/framework/adaptation/screen_adapters.h"
#include "view/view_components.h"

void RegisterAdaptationComponents(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<CanvasUtil, AutoCanvasScaler, ScreenAdaptManager, ScreenAdaptScaler, ScreenAdaptRectTransform,
                ScreenAdaptGridLayoutGroup, NotchAdaptationUI, RectTransformAdapt, TransformAdapt, GridLayoutGroupAdapt,
                CanvasAdapt, ScrollRectAdapt, CameraAdapt, AnimatorAdapt, CallbackAdapt>(components, handlers);
}
