#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/hud/alerts/issue_detect_system.h"
#include "view/ui/framework/animation/ui_animation.h"

// A line about one of the town's issues. Each tap moves the view to the issue's next place.
class IssueNode : public Component {
public:
    Ref<Object> alarm;
    Ref<Image> icon;
    Ref<Label> text;
    Ref<Button> button;
    std::string highLevelColor = "lack", mediumLevelColor = "cream", alarmColor = "white";  // Colours of the theme.
    std::string goodNewsColor = "cream";
    float fontSize = 16, alarmFontSize = 24;

    void SetIssue(const IssueData* issue);  // Null hides it.
    void OnNewEntryShown();
    void OnClickNodeItem();

    RECORD(IssueNode, alarm, icon, text, button, highLevelColor, mediumLevelColor, alarmColor, goodNewsColor, fontSize,
           alarmFontSize)
    HANDLERS(IssueNode, OnClickNodeItem)

private:
    std::optional<IssueData> _issueData;
    size_t _cameraIndex = 0;
};

// The list of the town's issues. If a panel covers the alarm about the hall, `alarmInFront` shows that alarm in front
// of the panel.
class BuildingDisasterIndicatorPanel : public Component {
public:
    Ref<IssueNode> alarmInFront;  // Null after the match.

    RECORD(BuildingDisasterIndicatorPanel, alarmInFront)

private:
    void Created() override;
    void Show(const std::vector<const IssueData*>& issues);
    bool IsInView(const IssueNode& node) const;

    std::vector<Ref<IssueNode>> _nodeList;
    std::vector<const IssueData*> _lastIssueList;  // Only compared with the next list, to find new issues.
};
