#pragma once

#include <vector>

#include "view/ui/widgets/tabs/docker_button_group.h"

struct UISwitchNode {
    Ref<Button> TriggerButton;
    Ref<Object> Transform;       // Its page.
    bool HideByDisable = false;  // Else it is scaled to nothing, and goes on being updated.
    bool OnlyShowInRemoteRoom = false;
    RECORD(UISwitchNode, TriggerButton, Transform, HideByDisable, OnlyShowInRemoteRoom)
};

// Pages with a button each. It begins with the first.
class UISwitcher : public Component {
public:
    std::vector<UISwitchNode> SwitchList;

    RECORD(UISwitcher, SwitchList)

private:
    void Started() override;

    void RemoveRoomPages();
    void ShowPage(int index) const;

    DockerButtonGroup _dockerGroup;
};
