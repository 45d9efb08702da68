/*
 * Turns each click on the button of this component's object into a TRACK_UI_EVENT on the app's
 * bus, with `buttonKey` wrapped in a JSON object.
 */
#include "view/ui/framework/input/track_btn_click.h"

#include "engine/app/app.h"
#include "engine/ui/controls/button.h"

namespace {

struct ClickedButtonProperties {
    std::string btn_key;
    RECORD(ClickedButtonProperties, btn_key)
};

}  // namespace

void TrackBtnClick::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this, [this] {
        const TrackUiEventArg click = {"btn_clicked_event", WriteJson(ClickedButtonProperties{buttonKey})};
        GetScope().Need<App>().Need<EventBus>().Dispatch<TRACK_UI_EVENT>(click);
    });
}
