/*
 * Each click on the Button beside this component looks up LanguageSetting and calls its
 * ChooseOther.
 */
#include "view/ui/widgets/text/language_button.h"

#include "engine/base/scope.h"
#include "engine/ui/controls/button.h"
#include "view/texts/language_setting.h"

void LanguageButton::Created() {
    GetObject().Get<Button>()->onClick.Listen(*this, [this] { GetScope().Need<LanguageSetting>().ChooseOther(); });
}
