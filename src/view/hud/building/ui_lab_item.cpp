/*
 * Builds the texts for a lab item: a title, a description of what it unlocks and requires, and an
 * introduction. The texts carry rich text marks, and their lesser parts take their size from the
 * font size of the label they go into, so they keep their proportion when that label's size
 * changes.
 */
#include "view/hud/building/ui_lab_item.h"

#include <fmt/format.h>

#include "engine/text/rich_text.h"
#include "engine/ui/paint/theme.h"
#include "sim/data/localization.h"
#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/building_rows.h"
#include "sim/data/rows/progress_rows.h"
#include "sim/match/match_view.h"
#include "view/texts/descriptions.h"

void UILabItem::SetData(const LabItemConfig& config) {
    // The title and the introduction both use the first unlocked building, so the item must unlock
    // at least one.
    titleText->SetText(GetScope().Need<Localization>().GetBuildingNameByKey(config.unlock_buildings.front()));
    descText->SetText(GetLabDescByConfig(config, descText->FontSize()));
    introText->SetText(GetLabIntroByConfig(config));
}

std::string UILabItem::GetLabDescByConfig(const LabItemConfig& config, float fontSize) const {
    const auto& texts = GetScope().Need<Localization>();
    std::string text = Miscs::SetBold(texts.GetLocalizedStr("lab_panel_desc_label_unlock_building"));
    for (const std::string& key : config.unlock_buildings) text += '\n' + BuildingWithLevel(key, fontSize);
    text += '\n' + Miscs::SetBold(texts.GetLocalizedStr("lab_panel_desc_label_need_building"));
    // The required level is turned into a building key, so level 3 becomes "headquarter_3" and
    // goes through the same lookup as the unlocked buildings.
    return text + '\n' + BuildingWithLevel(fmt::format("headquarter_{}", config.headquarter_level), fontSize);
}

std::string UILabItem::GetLabIntroByConfig(const LabItemConfig& config) const {
    const auto& texts = GetScope().Need<Localization>();
    const std::string& key = config.unlock_buildings.front();
    // The second text follows on its own line in italics, with its own scale and colour: a label
    // size of 20 and a scale of 0.8 would give 16.
    return texts.GetBuildingIntroByKey(key) + '\n' +
           Lessened(Miscs::SetItalics(texts.GetBuildingRoastByKey(key)), introText->FontSize() * roastTextScale,
                    roastTextColor);
}

std::string UILabItem::BuildingWithLevel(const std::string& key, float fontSize) const {
    const auto& match = GetScope().Need<MatchView>();
    const BuildingConfig* building = match.Read<MatchTables>().Of(LocalPlayer).Get<BuildingConfig>().Find(key);
    const std::string name = GetScope().Need<Localization>().GetBuildingNameByKey(key);
    // The level is derived from the config, so a key that has none in the local player's tables
    // yields the bare name.
    if (!building) return name;
    const std::string level = Descriptions(GetScope()).GetBuildingLevelByConfig(*building, true);
    return name + Lessened(level, fontSize * levelTextScale, levelTextColor);
}

// Wraps the size mark inside the colour mark. The colour is given as a name and resolved through
// the theme, so it follows the theme in use when the text is built.
std::string UILabItem::Lessened(std::string_view text, float size, const std::string& color) const {
    return Miscs::SetColor(Miscs::SetSize(text, size), GetScope().Need<Theme>().ColorOf(color));
}
