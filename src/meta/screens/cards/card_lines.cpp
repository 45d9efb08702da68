/*
 * Rebuilds two lists from a card's figures: one row per line in the first holder, and at most one
 * row with all the buff text in the second.
 */
#include "meta/screens/cards/card_lines.h"

#include "engine/base/scope.h"
#include "engine/template/templates.h"

void ShowCardFigures(const CardFigures& figures, Object& lineHolder, Object& buffHolder) {
    const auto add = [](Object& holder, const char* row, const CardFigures::Line& line) {
        Object& added = *holder.GetScope().Need<Templates>().Instantiate(row, holder);
        added.Get<PresetCardDetailItem>()->Init(line.key, line.text, line.type);
    };
    lineHolder.DestroyChildren();
    buffHolder.DestroyChildren();
    for (const CardFigures::Line& line : figures.lines) add(lineHolder, "preset_card_detail_item", line);
    // Without buff text, the holder is turned off rather than left active and empty.
    buffHolder.SetActive(!figures.buffs.empty());
    if (!figures.buffs.empty()) add(buffHolder, "preset_card_buff_item", {"buff", figures.buffs});
}
