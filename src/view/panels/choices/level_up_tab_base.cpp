#include "view/panels/choices/level_up_tab_base.h"

#include <fmt/format.h>

#include "sim/data/lookups/match_tables.h"
#include "sim/data/rows/account_rows.h"
#include "sim/data/text_colors.h"
#include "sim/match/match_view.h"
#include "sim/units/progress/level_up_requests.h"
#include "view/texts/descriptions.h"

void LevelUpTabBase::Init(const LevelUpSelection& selection) {
    _selection = selection;
    Anim = GetObject().Get<UIAnimator>();
    Button->onClick.Listen(*this, [this] { OnClick.Raise(); });
    OnInit(selection);
    if (QualityImage) QualityImage->SetColor(Miscs::GetQualityColor(GetQuality()));
    if (QualityText) QualityText->SetText(Descriptions(GetScope()).GetQualityNameColored(GetQuality()));
}

void LevelUpTabBase::Refresh() {
    const std::string_view missing = WhatIsMissing();
    if (!missing.empty()) LockReasonText->SetKey(fmt::format("locked_reason_{}", missing));
    Anim->SetFlag("Locking", !missing.empty());
    Anim->SetFlag("Highlight", missing.empty() && GetMatch().LevelUps().ReachesLastLevel(_selection));
}

void LevelUpTabBase::SetSelected(bool selected) {
    if (selected == _isSelected) return;
    _isSelected = selected;
    Anim->SetFlag("Marking", selected);
}

std::string LevelUpTabBase::CheckUnlockable() const {
    const std::string_view missing = WhatIsMissing();
    return missing.empty() ? "" : fmt::format("locked_hint_{}", missing);
}

std::string_view LevelUpTabBase::WhatIsMissing() const {
    const LevelUpRequests& rules = GetMatch().LevelUps();
    if (!rules.IsLocked(_selection)) return "";
    if (std::holds_alternative<LevelUpSelectionInfoUnlockBuildingDao>(_selection)) return "upgrade_headquarter";
    return rules.ReachesLastLevel(_selection) ? "need_production_link" : "card_not_unlock";
}

MatchView& LevelUpTabBase::GetMatch() const { return GetScope().Need<MatchView>(); }

int LevelUpTabBase::QualityOfCard(std::string_view key) const {
    for (const ItemConfig& item : GetMatch().Read<MatchTables>().Of(LocalPlayer).Get<ItemConfig>()) {
        if (item.IsCard() && item.detailed_key == key) return int(item.quality);
    }
    return 0;
}
