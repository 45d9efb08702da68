/*
 * Fills the panel with one reel for each drawn buff, or closes it if there are none.
 */
#include "meta/roads/random_buff_panel.h"

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/random/random.h"
#include "engine/template/templates.h"
#include "meta/roads/random_buff_node.h"

void RandomBuffPanel::Init(const std::vector<int>& leaderBuffIds) {
    if (leaderBuffIds.empty()) {
        LogError("no buff");
        return Close();
    }
    // Each reel turns once more than the one before, such as 7, 8, 9, so they stop in turn.
    int loops = GetScope().Need<Random>().Int(6, 10);
    for (const int id : leaderBuffIds) {
        const Ref<Object> reel = GetScope().Need<Templates>().Instantiate("random_buff_node", *contentHolder);
        reel->Get<RandomBuffNode>()->Init(id, loops++);
    }
}
