#pragma once

#include <string_view>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/math/fix.h"

// An entry of the MessageView.
class MessageText : public Component {
public:
    Ref<RectTransform> Holder;
    Ref<Image> BarImage;  // Flashes white when the message appears.
    Ref<Label> Text;
    float BornTime = 0.2f, ShowTime = 5, FadeTime = 0.2f;

    void SetText(std::string_view line) { Text->SetText(line); }

    RECORD(MessageText, Holder, BarImage, Text, BornTime, ShowTime, FadeTime)

private:
    void Started() override;
    void Updated() override;
    bool IsInSight() const;
    void SlideAway();

    Fix _told;  // The match's time when the message appeared.
    float _secondsInSight = 0;
    bool _isLeaving = false;
};
