#pragma once

#include <string>
#include <vector>

#include "view/ui/widgets/selection/check_box_text.h"

// A setting with its options in a row. Stores and applies the player's choice.
class UISelectionTab : public Component {
public:
    Ref<Object> contentHolder;
    Ref<Label> title;

    // Adds a row for each setting that the device supports. In a match, leaves out picture quality and particles.
    static void ShowSettings(Object& holder, bool inMatch);

    // Shows the texts "setting_title_" + selectionKey and, for each option, "setting_selection_" + option.
    void InitSelections(std::vector<std::string> selections, std::string selectionKey, std::string defaultSelection);

    // Both choose an option. The first function asks the player to confirm an option that may slow the game down.
    void OnClickedCheckBoxById(int id);
    void ChangeCheckBoxById(int id);

    RECORD(UISelectionTab, contentHolder, title)

private:
    void Refresh();
    const char* WhyThinkTwice(int id) const;

    std::vector<Ref<CheckBoxText>> _checkboxes;
    std::vector<std::string> _keyList;
    std::string _sectionKey, _defaultSelection;
};
