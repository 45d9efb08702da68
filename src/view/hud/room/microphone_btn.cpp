#include "view/hud/room/microphone_btn.h"

#include "engine/motion/tweens.h"
#include "engine/sound/audio_listener_util.h"
#include "engine/template/templates.h"
#include "engine/ui/core/event_trigger.h"
#include "online/platform/bridge/game_helpers.h"
#include "online/platform/bridge/permission_util.h"
#include "sim/data/localization.h"
#include "view/ui/framework/adaptation/canvas_util.h"

void TalkIconView::SetLeftTime(int seconds) {
    if (_maxTime < 0) _maxTime = seconds;
    FillImage->SetFillAmount(float(seconds) / float(_maxTime));
    LeftTimeText->SetText(std::to_string(seconds) +
                          GetScope().Need<Localization>().GetLocalizedStr("basic_second_abbr"));
}

void MicrophoneBtn::Created() {
    _voice = GetScope().Find<VoiceHelper>();
    const bool canHear = _voice && _voice->CanHear();
    GetObject().SetActive(canHear);
    if (!canHear) return;
    EventTrigger& trigger = *GetObject().Add<EventTrigger>();
    trigger.onDown.Listen(*this, [this](const PointerData&) { OnPointerDown(); });
    trigger.onUp.Listen(*this, [this](const PointerData&) { OnPointerUp(); });
    _voice->OnAppendSentenceParts.Listen(
        *this, [this](const std::string& words) { InputField->SetText(InputField->Text() + words); });
}

bool MicrophoneBtn::CheckPermission() const {
    auto& bridge = GetScope().Need<NativeBridge>();
    const std::vector<std::string_view> recording = {PermissionUtil::AndroidPermissions::RECORD_AUDIO};
    if (PermissionUtil::CheckPermissions(bridge, recording)) return true;
    PermissionUtil::RequestPermissions(bridge, recording);
    return false;
}

void MicrophoneBtn::OnPointerDown() {
    constexpr float QuietVolume = 0.1f;
    if (_volume || !InputField->interactable || !CheckPermission()) return;
    _talkIcon = GetScope()
                    .Need<Templates>()
                    .Instantiate("talk_icon_view", CanvasUtil::GameCanvas(GetScope())->GetObject())
                    ->Get<TalkIconView>();
    _voice->StartTalking();
    _volume = std::exchange(GetScope().Need<AudioListener>().volume, QuietVolume);
    _leftCountTween = GetScope()
                          .Need<Tweens>()
                          .Run(*this, MaxTalkingSec, 0, float(MaxTalkingSec),
                               [this](int seconds) { _talkIcon->SetLeftTime(seconds); })
                          .Eased(EaseKind::Linear)
                          .Unscaled()
                          .OnComplete([this] { OnPointerUp(); });
}

void MicrophoneBtn::OnPointerUp() {
    if (!_volume) return;
    GetScope().Need<AudioListener>().volume = *std::exchange(_volume, {});
    _leftCountTween.Kill();
    if (_talkIcon) _talkIcon->GetObject().Destroy();
    _voice->StopTalking();
}
