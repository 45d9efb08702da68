#pragma once

#include <string_view>

#include "engine/ui/text/label.h"

// Names the selected building, with its level and the number of jobs before it in the workers' queue.
class UIBuildingName : public Component {
public:
    Ref<Label> nameText, levelText, priorityText;

    void SetName(std::string_view name) { nameText->SetText(name); }
    void SetLevel(std::string_view level) { levelText->SetText(level); }
    void SetBuildPriority(int priority);  // -1 hides the priority.

    RECORD(UIBuildingName, nameText, levelText, priorityText)
};
