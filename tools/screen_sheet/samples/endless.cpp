#include "meta/screens/endless/endless_reward_detail_view.h"
#include "meta/screens/endless/endless_view.h"
#include "screen_sheet/samples/sample_lists.h"
#include "screen_sheet/samples/sample_town.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

void ShowEndlessRun(Object& page, bool isBetweenLevels) {
    EndlessView& view = *page.GetWithin<EndlessView>();
    view.StartGameBtn->SetInteractable(true);
    view.ShowRun(&LongRun(), isBetweenLevels);
}

}  // namespace

SampleList EndlessSamples() {
    return {
        {"endless_panel", [](Object& page) { page.GetWithin<EndlessView>()->StartGameBtn->SetInteractable(true); }},
        {"endless_panel:level", [](Object& page) { ShowEndlessRun(page, false); }},
        {"endless_panel:offers", [](Object& page) { ShowEndlessRun(page, true); }},
        {"endless_reward_detail_view",
         [](Object& view) {
             const auto& rewards = view.GetScope().Need<Configurator>().Get<EndlessRewardConfig>().Rows();
             view.Get<EndlessRewardDetailView>()->Init(rewards.back());
         }},
    };
}
