#pragma once

#include <string>
#include <string_view>

#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"

struct TaskLine;

// What the player is asked to do next, with a box that is ticked when he has done it.
class UIGuideTaskItem : public Component {
public:
    Ref<Object> checkMark;
    Ref<Label> text;
    Ref<UIAnimation> uiAnim;
    std::string normalTextColor = "cream", completeTextColor = "good";  // Colours of the theme.

    void SetTaskText(std::string_view task);
    void SetTaskComplete();
    void SetTaskNotComplete();

    RECORD(UIGuideTaskItem, checkMark, text, uiAnim, normalTextColor, completeTextColor)

private:
    void Created() override;
    void ShowComplete(bool isComplete);

    bool _isComplete = false;
};

class LevelTaskLine : public Component {
public:
    Ref<UIGuideTaskItem> item;

    RECORD(LevelTaskLine, item)

private:
    void Started() override;
    void Show(const TaskLine& line) const;
};
