#pragma once

#include <vector>

#include "view/ui/widgets/tabs/docker_button_group.h"

struct UISwitchNode {
    Ref<Button> TriggerButton;
    Ref<Object> Transform;       // The page that TriggerButton opens.
    bool HideByDisable = false;  // If false, hides the page by a scale of 0, and still updates it.
    bool OnlyShowInRemoteRoom = false;
    RECORD(UISwitchNode, TriggerButton, Transform, HideByDisable, OnlyShowInRemoteRoom)
};

// Pages with a button for each. The first page is shown at the start.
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
