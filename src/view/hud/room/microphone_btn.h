#pragma once

#include <optional>

#include "engine/motion/tween.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/input_field.h"

class VoiceHelper;

// Shows that the game listens, and for how many more seconds.
class TalkIconView : public Component {
public:
    Ref<Label> LeftTimeText;
    Ref<Image> FillImage;

    void SetLeftTime(int seconds);

    RECORD(TalkIconView, LeftTimeText, FillImage)

private:
    int _maxTime = -1;  // The seconds passed to the first SetLeftTime, at which FillImage is full.
};

// A button that writes into a field what the player says while it is held. Hidden without speech recognition.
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
    std::optional<float> _volume;  // The game's own volume, while it is lowered for the player's voice.
};
