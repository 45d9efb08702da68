/*
 * Shows the mark on each PasswordDiffAction and hides it 2 s later.
 */
#include "meta/windows/kit/password_diff_mark.h"

#include "engine/app/app.h"
#include "engine/motion/tweens.h"
#include "online/accounts/screens/account_ui.h"

void PasswordDiffMark::Created() {
    constexpr float Seconds = 2;
    mark->SetActive(false);
    GetScope().Need<App>().Get<CloudSaveUiUtil>().PasswordDiffAction.Listen(*this, [this] {
        auto& tweens = GetScope().Need<Tweens>();
        // Drops the earlier timer. With actions at 0 and 1.5 s, the mark stays until 3.5 s instead
        // of vanishing at 2 s.
        tweens.Kill(*this);
        mark->SetActive(true);
        tweens.After(*this, Seconds, [this] { mark->SetActive(false); }).Unscaled();
    });
}
