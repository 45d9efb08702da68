#include "view/ui/framework/adaptation/adaptation_components.h"

#include "engine/template/component_types.h"
#include "view/ui/framework/adaptation/auto_canvas_scaler.h"
#include "view/ui/framework/adaptation/canvas_util.h"
#include "view/ui/framework/adaptation/orientation_adapters.h"
#include "view/ui/framework/adaptation/screen_adapters.h"

void RegisterAdaptationComponents(ComponentTypes& components) {
    components.Register<CanvasUtil>("CanvasUtil");
    components.Register<AutoCanvasScaler>("AutoCanvasScaler");
    components.Register<ScreenAdaptManager>("ScreenAdaptManager");
    components.Register<ScreenAdaptScaler>("ScreenAdaptScaler");
    components.Register<ScreenAdaptRectTransform>("ScreenAdaptRectTransform");
    components.Register<ScreenAdaptGridLayoutGroup>("ScreenAdaptGridLayoutGroup");
    components.Register<NotchAdaptationUI>("NotchAdaptationUI");
    components.Register<RectTransformAdapt>("RectTransformAdapt");
    components.Register<TransformAdapt>("TransformAdapt");
    components.Register<GridLayoutGroupAdapt>("GridLayoutGroupAdapt");
    components.Register<CanvasAdapt>("CanvasAdapt");
    components.Register<ScrollRectAdapt>("ScrollRectAdapt");
    components.Register<CameraAdapt>("CameraAdapt");
    components.Register<AnimatorAdapt>("AnimatorAdapt");
    components.Register<CallbackAdapt>("CallbackAdapt");
}
