#include "view/ui/widgets/text/text_widget_components.h"

#include "engine/template/component_types.h"
#include "view/ui/widgets/text/hyper_link_label.h"
#include "view/ui/widgets/text/localization_label.h"
#include "view/ui/widgets/text/pandrel_hyperlink_text.h"
#include "view/ui/widgets/text/rich_text_helper.h"

void RegisterTextWidgets(ComponentTypes& components) {
    components.Register<HyperLinkLabel>("HyperLinkLabel");
    components.Register<LocalizationLabel>("LocalizationLabel");
    components.Register<LocalizationText>("LocalizationText");
    components.Register<PandrelHyperlinkText>("PandrelHyperlinkText");
    components.Register<RichTextHelper>("RichTextHelper");
}
