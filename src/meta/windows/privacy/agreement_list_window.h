#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "online/services/start_messages.h"
#include "online/services/web_view/web_view_settings.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Lists the agreements of the privacy document.
class AgreementListWindow : public EUIBaseView {
public:
    Ref<Object> rows;
    Ref<Button> unitBtn;      // One row for all agreements that need consent.
    Ref<Object> emptyNotice;  // Shown when there are no rows.

    // The text keys of the separators in a list of names. `beforeLast` is for three names or more.
    std::string between, beforeLastOfTwo, beforeLast;
    WebviewOrientation pageOrientation = WebviewOrientation::LandscapeLeft;

    void Init(const AgreementInfo& document);

    RECORD_OF_BASE(AgreementListWindow, EUIBaseView, rows, unitBtn, emptyNotice, between, beforeLastOfTwo, beforeLast,
                   pageOrientation)

private:
    std::string Joined(const std::vector<std::string>& names) const;
    void AddRow(const Agreement& agreement);
};

// The window with the list of agreements. Opened from the menu's settings and from the account windows.
class NewPrivacyWindow : public AgreementListWindow {
public:
    static void Show(Scope& scope, int sortingOrder, std::function<void()> closed = {});

    RECORD_OF_BASE(NewPrivacyWindow, AgreementListWindow)
};

// The list of agreements that PrivacyViewManager::ShowPrivacyPage opens. Not used by the game yet.
class PrivacySumWindow : public AgreementListWindow {
public:
    static void Show(Scope& scope, int sortingOrder, std::function<void()> closed = {});

    RECORD_OF_BASE(PrivacySumWindow, AgreementListWindow)
};
