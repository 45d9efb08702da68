#pragma once

#include <vector>

#include "engine/ui/controls/button.h"
#include "view/ui/framework/screens/eui_base_view.h"

// What the menu's start button leads to: a tab for each way to play, with its page below. A LevelLock keeps some closed
// at first.
class GameModeSelectionPanel : public EUIBasePanel {
public:
    struct TabButtonInfo {
        Ref<Button> TriggerBtn;
        std::string PrefabKey;
        bool DefaultSelection = false;
        RECORD(TabButtonInfo, TriggerBtn, PrefabKey, DefaultSelection)
    };
    std::vector<TabButtonInfo> TopTabList;
    Ref<Object> ContentHolder;

    // Shows the page of the selected tab, made anew.
    void RefreshContent();

    // The current page, if it is of that kind.
    template <typename T>
    Ref<T> GetContent() const {
        return ContentHolder->ChildCount() > 0 ? ContentHolder->Child(0)->Get<T>() : Ref<T>();
    }

    RECORD_OF_BASE(GameModeSelectionPanel, EUIBasePanel, TopTabList, ContentHolder)

private:
    void OnAwake() override;
    void OnClickTab(int index);
    void ShowTabs() const;

    int _selected = 0;
};
