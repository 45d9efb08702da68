#pragma once

#include <optional>

#include "engine/motion/tween.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/input_field.h"

class VoiceHelper;

// Shown while the microphone listens, with the seconds that are left.
class TalkIconView : public Component {
public:
    Ref<Label> LeftTimeText;
    Ref<Image> FillImage;

    void SetLeftTime(int seconds);

    RECORD(TalkIconView, LeftTimeText, FillImage)

private:
    int _maxTime = -1;  // The full time in seconds, from the first SetLeftTime.
};

// Writes into the field what the player says while the button is held.
class MicrophoneBtn : public Component {
public:
    Ref<::InputField> InputField;
    int MaxTalkingSec = 30;

    RECORD(MicrophoneBtn, InputField, MaxTalkingSec)

private:
    void Created() override;
    void Disabled() override { OnPointerUp(); }

    bool CheckPermission() const;
    void OnPointerDown();
    void OnPointerUp();

    VoiceHelper* _voice = nullptr;
    Ref<TalkIconView> _talkIcon;
    Tween _leftCountTween;
    std::optional<float> _volume;  // The volume to restore when the player stops talking.
};
