#include "view/ui/widgets/tabs/docker_button_group.h"

#include <utility>

void DockerButtonGroup::RegisterHandle(Button& button) {
    button.onClick.Listen(*this, [this, index = int(_buttonList.size())] { OnClicked(index); });
    _buttonList.emplace_back(button);
}

void DockerButtonGroup::SetCurrentSelectIndex(int index, bool force) {
    if (index == _currentIndex && !force) return;
    _lastIndex = std::exchange(_currentIndex, index);
    RefreshButtonState();
    OnDockerIndexChanged.Raise(index);
    if (size_t(index) >= _buttonList.size() || !_buttonList[index]) return;
    if (const auto helper = _buttonList[index]->GetObject().Get<DockerBtnHelper>())
        OnDockerActionChanged.Raise(helper->dockerBtnActionType);
}

void DockerButtonGroup::RefreshButtonState() {
    for (int index = 0; index < std::ssize(_buttonList); ++index) {
        Button* button = _buttonList[index].TryGet();
        if (!button) continue;
        button->chosen = index == _currentIndex;
        button->interactable = !button->chosen;
        if (const Ref<Object> mark = button->GetObject().Child("chosen")) mark->SetActive(button->chosen);
    }
}
