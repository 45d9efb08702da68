#include "view/hud/time/enemy_promoption_item.h"

#include "sim/units/enemies/wave_alerts.h"
#include "view/sound/audio_manager.h"

namespace {

constexpr const char* PromptSound = "sfk_promoption_show_1";

}  // namespace

void EnemyPromoptionItem::Created() {
    GetScope().Need<EventBus>().Listen<SHOW_ENEMY_PROMPT>(*this,
                                                          [this](const EnemyPromptArg& prompt) { OnPrompt(prompt); });
    ShowHide(false);
}

void EnemyPromoptionItem::OnPrompt(const EnemyPromptArg& prompt) {
    const bool show = !prompt.textKey.empty();
    const bool waveSetsOut = prompt.textKey == "enemy_attacking_alert" && text->Key() != prompt.textKey;
    if (show) text->SetKey(prompt.textKey, {std::to_string(prompt.seconds)});
    // ShowHide plays no sound if the prompt is already open.
    if (waveSetsOut && prompt.withSound && GetObject().IsActiveItself())
        GetScope().Need<AudioManager>().Play(PromptSound);
    prompt.withSound ? ShowHide(show) : GetObject().SetActive(show);
}

void EnemyPromoptionItem::ShowHide(bool show) {
    if (show == GetObject().IsActiveItself()) return;
    GetObject().SetActive(show);
    if (!show) return;
    GetScope().Need<AudioManager>().Play(PromptSound);
    if (uiAnim) uiAnim->PlayShowAnimation();
}
