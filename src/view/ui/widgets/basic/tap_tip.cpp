/*
 * A click on the object's own Button, which must exist, looks up the text anew and passes it to
 * ShowTip.
 */
#include "view/ui/widgets/basic/tap_tip.h"

#include "engine/ui/controls/button.h"
#include "sim/data/localization.h"
#include "view/ui/widgets/basic/tool_tips_view.h"

void TapTip::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this, [this] {
        ShowTip(RectTransform::Of(GetObject()), GetScope().Need<Localization>().GetLocalizedStr(text));
    });
}
