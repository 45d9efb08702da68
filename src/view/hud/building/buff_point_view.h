#pragma once

#include "engine/text/strings.h"
#include "engine/ui/text/label.h"
#include "sim/building/resource_model.h"
#include "sim/match/match_view.h"
#include "view/ui/framework/timers/match_timers.h"

// Not used by the game yet.
// The player's buff points.
class BuffPointView : public Component {
public:
    Ref<Label> buffPointText;

    RECORD(BuffPointView, buffPointText)

private:
    void Started() override {
        GetScope().Need<MatchTimers>().StartTimer(*this, Fix::PointOne, [this] { Refresh(); });
        Refresh();
    }
    void Refresh() const {
        buffPointText->SetText(Miscs::NumberText(GetScope().Need<MatchView>().Read<ResourceModel>().GetBuffPoint()));
    }
};
