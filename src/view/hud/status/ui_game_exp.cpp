#include "view/hud/status/ui_game_exp.h"

#include <fmt/format.h>

#include <algorithm>

#include "sim/match/match_view.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/progress_events.h"

void UIGameExp::Started() {
    GetScope().Need<EventBus>().Listen<ON_EXP_CHANGE>(*this, [this] { Refresh(); });
    Refresh();
}

void UIGameExp::Refresh() {
    const auto& levels = GetScope().Need<MatchView>().Read<LevelUpModel>();
    const int need = levels.NeedExp(levels.CurrentLevel());
    const float progress = need < 1 ? 1 : std::min(float(levels.CurrentExp()) / float(need), 1.0f);
    if (progress >= 1 && _lastProgress < 1) {
        anim->PlayInteractAnimation();
    } else if (progress < 1 && _lastProgress >= 1) {
        anim->PlayBornAnimation();
    }
    // Does not show experience beyond `need`. It counts for a later level.
    const int gained = Mathd::FloorToInt(levels.CurrentExp());
    amount->SetText(fmt::format("{}/{}", need < 1 ? gained : std::min(gained, need), need));
    bar->DoFillAmount(progress, duration);
    _lastProgress = progress;
}
