#include "view/hud/stock/intro_button.h"

#include "engine/base/scope.h"
#include "engine/object/object.h"
#include "engine/ui/controls/button.h"
#include "view/hud/stock/ui_resource_introduce.h"
#include "view/ui/framework/screens/ui_view_system.h"

void IntroButton::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this, [this] {
        const auto intro =
            GetScope().Need<UIViewSystem>().ShowUIView<UIResourceIntroduce>("resource_intro", false, holder);
        if (intro) intro->SetResourceInfo(about);
    });
}
