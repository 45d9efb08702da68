#pragma once

#include <string>
#include <vector>

#include "view/ui/widgets/selection/check_box_text.h"

// A setting with its options in a row. The player's choice is kept and in effect at once.
class UISelectionTab : public Component {
public:
    Ref<Object> contentHolder;
    Ref<Label> title;

    // A row for each setting, in their order. Within a match those are left out that would build the scene anew.
    static void ShowSettings(Object& holder, bool inMatch);

    // Titles and options have the texts "setting_title_" and "setting_selection_" with the key behind.
    void InitSelections(std::vector<std::string> selections, std::string selectionKey, std::string defaultSelection);

    // A choice that is heavy for the device has to be confirmed first.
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
