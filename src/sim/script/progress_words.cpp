/*
 * Turns words about discoveries into actions for a match. Keys are checked against the tables
 * while the line is read, so an unknown one throws before a match is needed. The actions keep
 * copies of ids or keys and fetch the match's models when they run. If the game says no, they
 * throw Refused.
 */
#include "sim/script/progress_words.h"

#include <fmt/format.h>

#include <algorithm>

#include "sim/commands/commands.h"
#include "sim/data/tables/configurator.h"
#include "sim/match/match.h"
#include "sim/units/progress/lab_model.h"
#include "sim/units/progress/level_up_model.h"
#include "sim/units/progress/level_up_requests.h"

namespace {

const LabItemConfig& KnownDiscovery(const std::string& key, const Configurator& tables) {
    const LabItemConfig* item = tables.Get<LabItemConfig>().Find(key);
    if (!item) throw std::runtime_error(fmt::format("\"{}\" is no discovery", key));
    return *item;
}

// Goes through the offer in order and takes the first wanted selection that ChooseLabSelection
// accepts. A rejected one does not end the search, and without an offer the result is false.
bool ChooseFirstOffered(Match& match, const auto& isWanted) {
    const LevelUpContentDao* offer = match.Need<LevelUpModel>().GetLabLevelUpContent();
    for (size_t place = 0; offer && place < offer->selections.size(); ++place) {
        if (isWanted(offer->selections[place]) && match.Need<LevelUpRequests>().ChooseLabSelection(place)) return true;
    }
    return false;
}

}  // namespace

namespace ProgressWords {

void LevelUp(Match& match) {
    if (!match.Need<LevelUpRequests>().OpenLabLevelUpPanel()) throw Refused("the experience is not enough");
}

// The keys are in order of preference: in `choose a b`, b is tried only if a is not offered or not
// accepted.
ScriptAction Choose(ScriptLine& line, const Configurator& tables) {
    std::vector<int> wanted;
    while (!line.AtEnd()) wanted.push_back(KnownDiscovery(line.Text(), tables).id);
    return [wanted](Match& match) {
        for (const int id : wanted) {
            const auto isIt = [id](const LevelUpSelection& selection) {
                // The selection is a variant, and get_if gives null for its other kinds, so these
                // never match an id.
                const auto* discovery = std::get_if<LevelUpSelectionInfoUnlockBuildingDao>(&selection);
                return discovery && discovery->lab_item_id == id;
            };
            if (ChooseFirstOffered(match, isIt)) return;
        }
        // Reached if no named discovery could be taken, or none was named. Any selection will do
        // then.
        if (!ChooseFirstOffered(match, [](const LevelUpSelection&) { return true; }))
            throw Refused("there is nothing to choose");
    };
}

ScriptAction Research(ScriptLine& line, const Configurator& tables) {
    return [key = KnownDiscovery(line.Text(), tables).key](Match& match) {
        const auto unlockable = match.Need<LabModel>().GetUnlockableLabItemConfigs();
        if (std::ranges::find(unlockable, key, &LabItemConfig::key) == unlockable.end())
            throw Refused("it is known already, or needs another discovery first");
        if (!match.Need<Commands>().Send(UnlockLab{.key = key})) throw Refused("it is refused");
    };
}

Fix Level(const Match& match) { return match.Need<LevelUpModel>().CurrentLevel(); }
Fix Exp(const Match& match) { return match.Need<LevelUpModel>().CurrentExp(); }

}  // namespace ProgressWords
