#include "view/guide/menu_guide_finger_view.h"

#include "engine/base/log.h"
#include "engine/object/scenes.h"
#include "engine/template/templates.h"
#include "view/guide/guide_finger.h"
#include "view/guide/guide_spotlight.h"

Ref<MenuGuideFingerView> MenuGuideFingerView::Show(Object& target, bool showSpotLight, Object& parent) {
    Scope& scene = parent.GetScope();
    if (scene.Need<Scenes>().Find<MenuGuideFingerView>()) {
        LogWarning("引导步骤冲突");
        return {};
    }
    auto& templates = scene.Need<Templates>();
    const Ref<MenuGuideFingerView> view = parent.AddChild("guide_finger_view")->Add<MenuGuideFingerView>();
    if (showSpotLight) {
        view->_spotLight = templates.Instantiate("guide_spotlight", parent);
        view->_spotLight->Get<GuideSpotlight>()->FocusOn(target, false, false);
    }
    view->_guideFinger = templates.Instantiate("guide_finger", parent);
    view->_guideFinger->Get<GuideFinger>()->followTarget = target;
    return view;
}

void MenuGuideFingerView::Destroyed() {
    for (const Ref<Object>& shown : {_spotLight, _guideFinger}) {
        if (shown) shown->Destroy();
    }
}
