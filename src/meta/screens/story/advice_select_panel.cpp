#include "meta/screens/story/advice_select_panel.h"

#include <algorithm>

#include "engine/template/templates.h"
#include "meta/screens/story/summary_panel.h"
#include "online/player/match_player.h"
#include "online/player/story/advice_manager.h"
#include "sim/core/consts.h"
#include "view/ui/framework/screens/eui_view_manager.h"
#include "view/ui/widgets/hints/hint_view.h"

void AdviceSelectPanel::OnAwake() {
    title->SetKey("请选择最多{0}条建言带入游戏内", {std::to_string(Consts::MaxAdviceSlotCount)});
    for (int slot = 0; slot < Consts::MaxAdviceSlotCount; ++slot)
        _slots.push_back(GetScope().Need<Templates>().Instantiate("advice_select_slot", *selectedAdviceContentHolder));
    const auto* advices = PlayerScope(GetScope()).Find<AdviceManager>();
    InitOptions(advices ? advices->GetUserAdviceList() : std::vector<ItemData>());
}

void AdviceSelectPanel::InitOptions(const std::vector<ItemData>& advices) {
    advices.empty() ? notice->ShowEmpty("advice_none") : notice->Hide();
    for (const ItemData& advice : advices) {
        const auto item = GetScope()
                              .Need<Templates>()
                              .Instantiate("advice_select_item", *allAdviceContentHolder)
                              ->Get<UIAdviceSelectItem>();
        item->Init(advice);
        item->_clickCallback = [this](UIAdviceSelectItem& tapped) { OnClickUIItem(tapped); };
    }
}

void AdviceSelectPanel::OnClickUIItem(UIAdviceSelectItem& uiItem) {
    if (const auto place = std::ranges::find(_selected, Ref(uiItem)); place != _selected.end()) {
        _selected.erase(place);
        uiItem.GetObject().SetParent(*allAdviceContentHolder);
        return _slots[_selected.size()]->SetActive(true);
    }
    if (_selected.size() >= _slots.size()) return HintView::ShowHint(GetScope(), "当前选择建言数目已达到上限");
    const size_t place = _selected.size();
    _slots[place]->SetActive(false);
    uiItem.GetObject().SetParent(*selectedAdviceContentHolder);
    uiItem.GetObject().SetSiblingIndex(int(place));
    _selected.emplace_back(uiItem);
}

void AdviceSelectPanel::OnConfirm() {
    auto& views = GetScope().Need<EUIViewManager>();
    NewRun run = {.start = _startRun,
                  .back = [&views, start = _startRun] { views.Show<AdviceSelectPanel>("advice_select_panel", start); }};
    for (const Ref<UIAdviceSelectItem>& item : _selected) run.advices.push_back(item->itemData);
    views.Show<SummaryPanel>("summary_panel", SummaryFrom::NewGame, std::move(run));
}
