#pragma once

#include <vector>

#include "engine/ui/controls/button.h"
#include "view/ui/framework/screens/eui_base_view.h"

// A tab for each game mode, with its page below. Some tabs have a LevelLock.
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

    // Creates the page of the selected tab anew.
    void RefreshContent();

    // The current page, or null if it is not a T.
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
