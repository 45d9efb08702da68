/*
 * Keeps a panel in step with the town's economy level. Each update compares the current buff with
 * the one last seen, and the panel and its text are touched only when the two differ.
 */
#include "view/hud/status/economy_system_hint.h"

#include <utility>

#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/match/match_view.h"
#include "sim/units/soldiers/economy_rule.h"
#include "view/texts/buff_descriptions.h"

void EconomySystemHint::Created() {
    _match = &GetScope().Need<MatchView>();
    panel->SetActive(false);
}

void EconomySystemHint::Updated() {
    const EconomyLevel now = _match->Read<EconomyRule>().GetEconomyLevel();
    // Stores the new buff and compares the old one in a single step.
    if (std::exchange(_shownBuff, now.buff) == now.buff) return;
    panel->SetActive(now.buff >= 1);
    if (now.buff < 1) return;
    // Levels count from 0 but are shown from 1.
    const std::string heading =
        GetScope().Need<Localization>().GetLocalizedStr("text_economy_system_hints", {std::to_string(now.level + 1)});
    const BuffDescriptions descriptions(GetScope(), _match->Read<MatchTables>().Of(LocalPlayer));
    text->SetText(heading + '\n' + descriptions.GetGameBuffDescriptionById(now.buff));
}
