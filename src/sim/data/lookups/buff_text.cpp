/*
 * Picks the text key of a buff and resolves the values that go into the text. FindBuffText chooses
 * the list of entries and passes them one by one to ReadBuffPlaceholder, which splits an entry at
 * its underscores.
 */
#include "sim/data/lookups/buff_text.h"

#include "engine/text/strings.h"
#include "sim/data/rows/buff_rows.h"
#include "sim/data/tables/configurator.h"

namespace {

BuffPlaceholder ReadBuffPlaceholder(const Configurator& tables, const GameBuffConfig& buff, std::string_view entry) {
    constexpr std::string_view Reference = "ref:";
    const bool isReference = entry.starts_with(Reference);
    const std::vector<std::string_view> parts = Miscs::Split(entry.substr(isReference ? Reference.size() : 0), '_');
    const size_t fieldPart = isReference ? 2 : 1;
    if (parts.size() <= fieldPart) return {parts[0], ""};

    const auto index = [&](size_t part) { return BuffValue::Parse(parts[part]).integer.value_or(-1); };
    const GameBuffConfig* row = isReference ? tables.Get<GameBuffConfig>().At(index(1)) : &buff;
    const int field = index(fieldPart);
    // A part that is not a number reads as -1, which turns into a huge size_t, so this comparison
    // rejects it along with fields past the end.
    if (!row || size_t(field) >= row->parameters.size()) return {parts[0], std::nullopt};
    return {parts[0], row->Text(field)};
}

}  // namespace

BuffText FindBuffText(const Configurator& tables, const GameBuffConfig& buff) {
    const bool hasOwnText = !Miscs::IsNullOrEmpty(buff.loc_key);
    // If the kind has no row either, the entries still come from the buff itself.
    const auto* ofKind = hasOwnText ? nullptr : tables.Get<GameBuffDescriptionConfig>().Find(buff.buff_key);
    BuffText text = {.key = hasOwnText ? buff.loc_key : "game_buff_desc_" + buff.buff_key};
    for (const std::string& entry : ofKind ? ofKind->loc_param_desc : buff.loc_param_desc)
        text.placeholders.push_back(ReadBuffPlaceholder(tables, buff, entry));
    return text;
}
