#pragma once

#include "engine/ui/controls/recycling_list.h"
#include "meta/screens/progress/level_panel_item.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/basic/progress_bar.h"

class UserLevelPanel : public EUIBasePanel {
public:
    Ref<RecyclingList> levels;
    Ref<Label> levelText, expText;
    Ref<ProgressBar> expBar;

    // The first level that can be claimed. Null if there is none, or if it is out of view and `mayScroll` is false.
    Ref<LevelPanelItem> FirstClaimable(bool mayScroll = true);

    RECORD_OF_BASE(UserLevelPanel, EUIBasePanel, levels, levelText, expText, expBar)

private:
    void OnAwake() override;
    void OnStart() override { FocusOnLevel(); }

    const std::vector<UserLevelConfig>& LevelConfigs() const;
    void ShowOwnLevel() const;
    void FocusOnLevel() const;
    int FindClaimable() const;
};
