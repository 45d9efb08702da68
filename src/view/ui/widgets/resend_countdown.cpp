#include "view/ui/widgets/resend_countdown.h"

#include <cmath>
#include <string>
#include <utility>

#include "engine/base/scope.h"
#include "engine/object/object.h"
#include "engine/routine/routines.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "online/accounts/session/account_texts.h"

namespace {

void ShowOnSendButton(const Button& button, const SpriteRef& sprite) {
    const Ref<Image> image = button.GetObject().Get<Image>();
    if (image && sprite) image->SetSprite(sprite);
}

Routine IntervalBtnText(float remaining, Ref<Button> button, ResendLook look) {
    const FrameClock& clock = button->GetScope().Need<FrameClock>();
    const auto& texts = button->GetScope().Need<Accounts::Localization>();
    const bool usesOwnLabel = !look.showIntervalText;
    const Ref<Label> label = usesOwnLabel ? button->GetObject().GetWithin<Label>() : look.showIntervalText;

    ShowOnSendButton(*button, look.HideSendSmsSprite);
    button->SetInteractable(false);
    if (label) label->GetObject().SetActive(true);

    // Counts in the background, too, because the player may look for the code in another window.
    const double end = clock.RealTime() + remaining;
    for (int shown = 0; remaining > 0; remaining = float(end - clock.RealTime())) {
        const int seconds = int(std::ceil(remaining));
        if (std::exchange(shown, seconds) != seconds) {
            button->reason = texts.Text("cloudsave/reget_sms", std::to_string(seconds));
            if (label) label->SetText(button->reason);
        }
        co_await NextFrame();
    }

    ShowOnSendButton(*button, look.ShowSendSmsSprite);
    button->SetInteractable(true);
    if (label) label->GetObject().SetActive(usesOwnLabel);
    if (label && usesOwnLabel) label->SetText(texts.Text("cloudsave/send_sms"));
}

}  // namespace

void ShowIntervalBtnText(float seconds, Button& sendButton, ResendLook look) {
    sendButton.GetScope().Need<Routines>().Start(sendButton, IntervalBtnText(seconds, sendButton, std::move(look)));
}
