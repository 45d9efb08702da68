/*
 * Fills views from an IconNode: its texts, and its icon in the frame of the matching style.
 * CommonIconNode keeps a copy of its node, so that a later tap can pass it to ShowTipsView.
 */
#include "view/ui/widgets/nodes/common_icon_node.h"

void IconFrame::Show(const std::vector<IconFrame>& frames, const IconNode& node) {
    for (const IconFrame& frame : frames) {
        frame.IconHolder->SetActive(frame.IconStyle == node.style);
        if (frame.IconStyle == node.style) frame.IconImage->SetSprite(node.icon);
    }
}

void CommonIconNode::Created() {
    _tipsButton->onClick.Listen(*this, [this] {
        // Empty until Init has run, so an earlier tap does nothing.
        if (_iconNode) ShowTipsView(GetScope(), *_iconNode);
    });
}

void CommonIconNode::Init(IconNode iconNode) {
    _iconNode = std::move(iconNode);
    _nameText->SetText(_iconNode->name);
    IconFrame::Show(_itemLayouts, *_iconNode);
    const size_t type = size_t(_iconNode->type);
    // With three colours configured, a type of 3 or more gets "clear".
    _coloredBackground->SetThemeColor(type < _colorConfigs.size() ? _colorConfigs[type] : "clear");
}

void AchievementTipsView::Init(const IconNode& node) {
    _titleText->SetText(node.name);
    _tipsText->SetText(node.tips);
    IconFrame::Show(_itemLayouts, node);
    _scrollRect->SetNormalizedPosition({0, 1});
}
