#pragma once

#include <string_view>

#include "engine/motion/curve.h"
#include "engine/ui/text/label.h"

// A hint, which fades when the player has had time to read it.
class HintText : public Component {
public:
    Ref<RectTransform> content;
    Ref<Label> text;
    float deltaY = 100;                                       // The local y to which the content moves.
    float scaleTime = 0.15f, moveTime = 1, fadeTime = 0.15f;  // `moveTime` is also the shortest life of a hint.
    Curve moveCurve;

    void SetText(std::string_view line) { text->SetText(line); }

    RECORD(HintText, content, text, deltaY, scaleTime, moveTime, fadeTime, moveCurve)

private:
    void Created() override { content->GetObject().SetLocalScale({}); }
    void Started() override;
    float ReadingTime() const;
};
