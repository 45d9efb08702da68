/*
 * Turns pointer events on a control into sounds. An event selects one of the component's three
 * ButtonSound fields, the table below maps that value to a key, and the AudioManager plays the
 * key.
 */
#include "view/sound/button_sound_player.h"

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/ui/controls/selectable.h"
#include "view/sound/audio_manager.h"

namespace {

// Play stays silent for a value without a row here, which is how None works.
constexpr std::pair<ButtonSound, std::string_view> BtnSoundToKey[] = {
    {ButtonSound::Default, "sfx_basic_button_click"},
    {ButtonSound::Selection, "basic_button_click_negative"},
    {ButtonSound::LoginBtnClick, "sfk_enter_game"},
    {ButtonSound::BuyBtnClick, "sfk_buy_btn_clicked"},
};

}  // namespace

void ButtonSoundPlayer::OnPointer(PointerEvent event, const PointerData& pointer) {
    // Without a Selectable the sounds still play, because only a control that is present can be
    // disabled.
    const Ref<Selectable> control = GetObject().Get<Selectable>();
    if (control && !control->interactable) return;  // A disabled control has its own sound.
    if (event == PointerEvent::Click) Play(ClickSound);
    if (event == PointerEvent::Down) Play(PressDownSound);
    if (event == PointerEvent::Up && RectTransform::Of(GetObject()).Contains(pointer.position)) Play(PressUpSound);
}

// Warns if the object has no button, toggle or other component that handles pointer events.
void ButtonSoundPlayer::Started() {
    if (const Ref<Selectable> control = GetObject().Get<Selectable>()) control->sound.clear();  // Avoids two sounds.
    for (const Ref<Component>& other : GetObject().GetAll<Component>()) {
        // This component is a PointerHandler too, so it must skip itself or the warning would
        // never appear.
        if (other.TryGet() != this && dynamic_cast<const PointerHandler*>(other.TryGet())) return;
    }
    LogWarning("没找到按钮，请检查 {}", GetObject().name);
}

void ButtonSoundPlayer::Play(ButtonSound sound) const {
    for (const auto& [known, key] : BtnSoundToKey) {
        if (known == sound) GetScope().Need<AudioManager>().Play(key);
    }
}
