#pragma once

#include <vector>

#include "engine/ui/controls/button.h"

enum class DockerBtnActionType { Main, Mall, Preset, Hero, Bag, Achievement, Setting };

// Names the menu page that the button on its object opens.
class DockerBtnHelper : public Component {
public:
    DockerBtnActionType dockerBtnActionType = DockerBtnActionType::Main;

    RECORD(DockerBtnHelper, dockerBtnActionType)
};

// Buttons of which one is chosen. The chosen button shows its child "chosen", if it has one.
class DockerButtonGroup : private Owner {
public:
    Event<int> OnDockerIndexChanged;
    Event<DockerBtnActionType> OnDockerActionChanged;  // Only raised if the button has a DockerBtnHelper.

    // Adds a button to the group. The first one has the index 0.
    void RegisterHandle(Button& button);

    // Without `force`, does nothing if this index is already selected.
    void SetCurrentSelectIndex(int index, bool force = false);
    void OnClicked(int index, bool force = false) { SetCurrentSelectIndex(index, force); }

    // The index -1 means no button.
    int GetCurrentSelectIndex() const { return _currentIndex; }
    int GetLastIndex() const { return _lastIndex; }

    void RefreshButtonState();

private:
    std::vector<Ref<Button>> _buttonList;
    int _lastIndex = -1, _currentIndex = -1;
};
