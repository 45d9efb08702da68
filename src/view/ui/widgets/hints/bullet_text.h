#pragma once

#include <string_view>

#include "engine/ui/text/label.h"

// A line that crosses the upper part of the screen from right to left.
class BulletText : public Component {
public:
    float MovingSpeed = 50;  // Pixels a second.

    // The least and the greatest distance of the line from the top, as parts of the screen's height.
    float TopSpaceBindRatio = 0.1f, TopSpaceRatio = 0.3f;
    Ref<Label> Text;

    void SetText(std::string_view line) { Text->SetText(line); }

    RECORD(BulletText, MovingSpeed, TopSpaceBindRatio, TopSpaceRatio, Text)

private:
    void Created() override { GetObject().SetLocalScale({}); }
    void Started() override;  // Starts the movement. The line's width is not known earlier.
};
