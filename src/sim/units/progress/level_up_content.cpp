/*
 * Converts the choices of an offer between the typed variant used in play and a list of type and
 * JSON text used in saves. The variant index doubles as the SelectionType value in both
 * directions, so the two orders must stay equal.
 */
#include "sim/units/progress/level_up_content.h"

#include <array>
#include <utility>

#include "engine/base/log.h"
#include "engine/record/json.h"

bool IsActive(const LevelUpSelection& selection) {
    // Checks at compile time whether the choice type has an `active` field. Types without one
    // count as active.
    const auto isActive = [](const auto& choice) {
        if constexpr (requires { choice.active; })
            return choice.active;
        else
            return true;
    };
    return std::visit(isActive, selection);
}

LevelUpSelection LevelUpContentDao::GetTypeBySelectionType(SelectionType type) {
    // Builds one default choice for each variant place, once, on the first call.
    static const auto ofEachType = []<size_t... Place>(std::index_sequence<Place...>) {
        return std::array{LevelUpSelection(std::in_place_index<Place>)...};
    }
    (std::make_index_sequence<std::variant_size_v<LevelUpSelection>>());
    return ofEachType.at(size_t(type));
}

void LevelUpContentDao::OnBeforeSerialize() const {
    selection_data_list.clear();
    for (const LevelUpSelection& selection : selections) {
        selection_data_list.push_back({SelectionType(selection.index()),
                                       std::visit([](const auto& choice) { return WriteJson(choice); }, selection)});
    }
}

void LevelUpContentDao::OnAfterDeserialize() {
    // A choice that can't be read is skipped, so later ones move up a place.
    selections.clear();
    for (const LevelUpSelectionData& stored : selection_data_list) {
        LevelUpSelection selection = GetTypeBySelectionType(stored.selection_type);
        try {
            std::visit([&](auto& choice) { ReadJson(stored.selection_data, choice, "selection_data"); }, selection);
            selections.push_back(std::move(selection));
        } catch (const JsonError& error) {
            LogError("A saved choice is left out: {}", error.what());
        }
    }
}
