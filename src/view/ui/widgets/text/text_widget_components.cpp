/*
 * Registers the text widgets through a single RegisterAll call. A new widget needs its header
 * included here and its name in that list.
 */
#include "engine/template/register_all.h"
#include "view/ui/widgets/text/hyper_link_label.h"
#include "view/ui/widgets/text/language_button.h"
#include "view/ui/widgets/text/localization_label.h"
#include "view/ui/widgets/text/pandrel_hyperlink_text.h"
#include "view/ui/widgets/text/rich_text_helper.h"
#include "view/view_components.h"

void RegisterTextWidgets(ComponentTypes& components, Handlers& handlers) {
    RegisterAll<HyperLinkLabel, LanguageButton, LocalizationLabel, LocalizationText, PandrelHyperlinkText,
                RichTextHelper>(components, handlers);
}
