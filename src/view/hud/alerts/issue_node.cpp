#include "view/hud/alerts/issue_node.h"

#include <algorithm>

#include "engine/template/templates.h"
#include "engine/ui/core/canvas_group.h"
#include "engine/ui/core/canvases.h"
#include "sim/building/building_events.h"
#include "view/sound/audio_manager.h"
#include "view/ui/framework/camera/camera_events.h"
#include "view/ui/framework/screens/panel_system.h"
#include "view/ui/widgets/layout/free_place.h"

void IssueNode::SetIssue(const IssueData* issue) {
    const bool isSame = issue && _issueData && _issueData->Type == issue->Type;
    const bool saysSame = isSame && _issueData->Count == issue->Count && _issueData->hallHealth == issue->hallHealth &&
                          _issueData->soldierGroup == issue->soldierGroup;
    if (!isSame) _cameraIndex = 0;
    if (issue) {
        _issueData = *issue;
    } else {
        _issueData.reset();
    }
    GetObject().SetActive(issue);
    if (!issue || saysSame) return;
    text->SetText(issue->GetDescText(GetScope()));
    const bool isAlarm = issue->hallHealth.has_value();
    const bool isGoodNews = issue->Type == IssueType::HeadquarterLevelUp;
    const std::string& levelColor = issue->Level == IssueLevel::High ? highLevelColor : mediumLevelColor;
    text->SetThemeColor(isAlarm ? alarmColor : isGoodNews ? goodNewsColor : levelColor);
    icon->SetSprite(isGoodNews ? "upgrade" : "warning");
    text->SetFontSize(isAlarm ? alarmFontSize : fontSize);
    alarm->SetActive(isAlarm);
    button->SetInteractable(issue->Clickable);
}

void IssueNode::OnClickNodeItem() {
    if (!_issueData || !_issueData->Clickable || _issueData->Indexs.empty()) return;
    _cameraIndex = (_cameraIndex + 1) % _issueData->Indexs.size();
    const CameraFocusOnPositionArg focus = {.Position = _issueData->Indexs[_cameraIndex]};
    GetScope().Need<EventBus>().Dispatch<CAMERA_FOCUS_ON_POSITION>(focus);
    _issueData->OnFocusOnPosition(GetScope(), focus.Position);
}

void IssueNode::OnNewEntryShown() {
    GetScope().Need<AudioManager>().Play("sfk_promoption_show_0");
    if (const Ref<UIAnimation> animation = GetObject().Get<UIAnimation>()) animation->PlayShowAnimation();
}

void BuildingDisasterIndicatorPanel::Created() {
    auto& events = GetScope().Need<EventBus>();
    events.Listen<SEND_GAME_ISSUE_LIST>(*this, [this](const std::vector<const IssueData*>& issues) { Show(issues); });
    // Removes the alarm, which would otherwise appear in front of the result panel.
    events.Listen<ON_GAME_OVER>(*this, [this](const GameOverArg&) { alarmInFront->GetObject().Destroy(); });
}

void BuildingDisasterIndicatorPanel::Show(const std::vector<const IssueData*>& issues) {
    while (_nodeList.size() < issues.size())
        _nodeList.push_back(GetScope().Need<Templates>().Instantiate("issue_node", GetObject())->Get<IssueNode>());
    for (size_t i = 0; i < _nodeList.size(); ++i) _nodeList[i]->SetIssue(i < issues.size() ? issues[i] : nullptr);

    for (size_t i = 0; i < issues.size(); ++i) {
        if (std::ranges::find(_lastIssueList, issues[i]) == _lastIssueList.end()) _nodeList[i]->OnNewEntryShown();
    }
    _lastIssueList = issues;

    const IssueData* coveredAlarm = nullptr;
    for (size_t i = 0; i < issues.size(); ++i) {
        const bool isCovered = alarmInFront && issues[i]->hallHealth && !IsInView(*_nodeList[i]);
        if (isCovered) coveredAlarm = issues[i];
        // Hides a covered alarm completely. Otherwise a part of it could be visible beside `alarmInFront`.
        CanvasGroup::Of(_nodeList[i]->GetObject()).alpha = isCovered ? 0 : 1;
    }
    if (alarmInFront) alarmInFront->SetIssue(coveredAlarm);
}

bool BuildingDisasterIndicatorPanel::IsInView(const IssueNode& node) const {
    RectTransform::Of(GetObject()).RebuildLayoutNow();  // Gives new nodes their position.
    const Rect line = RectTransform::Of(node.GetObject()).WorldRect();
    if (GetScope().Need<Canvases>().Raycast(line.Center()) != Ref(node.GetObject())) return false;
    // Compares the line with the panels' places, because a raycast would miss panels that take no taps.
    std::vector<Rect> taken;
    FindTaken(RectTransform::Of(*GetScope().Need<PanelSystem>().panelHolder), taken);
    return std::ranges::all_of(taken, [&](const Rect& place) { return Intersection(place, line).IsEmpty(); });
}
