#include "engine/template/register_all.h"
#include "meta/meta_components.h"
#include "meta/windows/kit/consent_toggle.h"
#include "meta/windows/kit/long_touch.h"
#include "meta/windows/kit/password_diff_mark.h"
#include "meta/windows/kit/screen_adapt_component.h"
#include "meta/windows/kit/send_code_button.h"
#include "meta/windows/kit/simple_animator.h"
#include "meta/windows/kit/ui_temp_msg.h"
#include "meta/windows/kit/ui_trick.h"
#include "meta/windows/kit/ui_window_dialog.h"

void RegisterWindows(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<ConsentToggle, LongTouch, PasswordDiffMark, ScreenAdaptComponent, SendCodeButton, SimpleAnimator,
                UITempMsg, UITrick, UIWindowDialog>(components, handlers);
}
