#pragma once

#include <vector>

#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/nodes/icon_node.h"

// A frame for the icons of one style. A view has several frames, and shows only the one that fits its IconNode.
struct IconFrame {
    IconNode::Style IconStyle = IconNode::Style::Card;
    Ref<Object> IconHolder;
    Ref<Image> IconImage;
    RECORD(IconFrame, IconStyle, IconHolder, IconImage)

    static void Show(const std::vector<IconFrame>& frames, const IconNode& node);
};

// Shows the icon and the name of an IconNode. A tap shows more about it.
class CommonIconNode : public Component {
public:
    Ref<Button> _tipsButton;
    Ref<Label> _nameText;
    Ref<Graphic> _coloredBackground;
    std::vector<IconFrame> _itemLayouts;
    std::vector<std::string> _colorConfigs;  // Colours of the theme, by AchievementType.

    void Init(IconNode iconNode);

    RECORD(CommonIconNode, _tipsButton, _nameText, _coloredBackground, _itemLayouts, _colorConfigs)

private:
    void Created() override;

    std::optional<IconNode> _iconNode;
};

// Shows the texts of an IconNode.
class AchievementTipsView : public EUIBaseView {
public:
    Ref<Label> _titleText, _tipsText;
    Ref<ScrollRect> _scrollRect;
    std::vector<IconFrame> _itemLayouts;

    void Init(const IconNode& node);

    RECORD_OF_BASE(AchievementTipsView, EUIBaseView, _titleText, _tipsText, _scrollRect, _itemLayouts)
};
