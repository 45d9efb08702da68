#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "meta/screens/story/ui_advice_select_item.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/lists/list_notice.h"

// The choice of the advices that the player takes into a new run. Not used by the game yet.
class AdviceSelectPanel : public EUIBasePanel {
public:
    Ref<Label> title;
    Ref<Object> allAdviceContentHolder, selectedAdviceContentHolder;
    Ref<ListNotice> notice;

    // `startRun` begins the run, once the player has seen its summary.
    void Init(std::function<void()> startRun) { _startRun = std::move(startRun); }

    void InitOptions(const std::vector<ItemData>& advices);
    void OnClickUIItem(UIAdviceSelectItem& uiItem);
    void OnConfirm();
    void OnBack() { Close(); }

    RECORD_OF_BASE(AdviceSelectPanel, EUIBasePanel, title, allAdviceContentHolder, selectedAdviceContentHolder, notice)
    HANDLERS(AdviceSelectPanel, OnConfirm, OnBack)

private:
    void OnAwake() override;

    std::function<void()> _startRun;
    std::vector<Ref<UIAdviceSelectItem>> _selected;
    std::vector<Ref<Object>> _slots;  // Empty slots. One is hidden for each selected advice.
};
