#include "view/hud/placing/building_failed_view.h"

#include "engine/base/scope.h"
#include "engine/template/templates.h"
#include "sim/data/localization.h"

void BuildingFailedView::SetFailedReason(const OnDisableConfirmBtnArg& refusal) {
    const auto& texts = GetScope().Need<Localization>();
    std::vector<std::string> lines;
    for (const auto reason : refusal.ReasonDic) lines.push_back(texts.GetBuildingFailedError(reason));
    const char* key =
        refusal.LackingResList.isDaily ? "building_faild_error_lack_production" : "building_faild_error_lack_res";
    for (const auto& [resource, count] : refusal.LackingResList.resources)
        lines.push_back(texts.GetLocalizedStr(key, {texts.GetResourceNameByKey(resource), std::to_string(count)}));
    if (lines.empty() && !refusal.otherReason.empty()) lines.push_back(texts.Translate(refusal.otherReason));
    ShowLines(lines);
}

void BuildingFailedView::ShowLines(const std::vector<std::string>& texts) {
    while (_lines.size() < texts.size()) {
        _lines.push_back(GetScope().Need<Templates>().Instantiate("building_failed_label_error", GetObject()));
        _lines.back()->SetSiblingIndex(0);
    }
    for (size_t i = 0; i < _lines.size(); ++i) {
        _lines[i]->SetActive(i < texts.size());
        if (i < texts.size()) _lines[i]->GetWithin<Label>()->SetText(texts[i]);
    }
}
