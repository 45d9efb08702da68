#include "meta/windows/kit/focus_actions.h"

#include <utility>

#include "engine/app/app.h"
#include "engine/base/guarded.h"

FocusActions::FocusActions(Scope& app) {
    app.Need<EventBus>().Listen<ON_FOCUS_REGAINED>(*this, [this] { Run(); });
}

// An action may wait for the next time again.
void FocusActions::Run() {
    for (const auto& action : std::exchange(_waiting, {})) Guarded("An action at the player's return failed", action);
}
