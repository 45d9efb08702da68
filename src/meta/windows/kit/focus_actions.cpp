#include "meta/windows/kit/focus_actions.h"

#include <utility>

#include "engine/app/app.h"
#include "engine/base/guarded.h"

FocusActions::FocusActions(Scope& app) {
    app.Need<EventBus>().Listen<ON_FOCUS_REGAINED>(*this, [this] { Run(); });
}

// Runs each waiting action once. An action may add itself again for the next time.
void FocusActions::Run() {
    for (const auto& action : std::exchange(_waiting, {})) Guarded("An action at the player's return failed", action);
}
