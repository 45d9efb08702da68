#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/controls/button.h"
#include "engine/ui/text/label.h"
#include "online/services/start_messages.h"
#include "online/services/web_view/web_view_settings.h"
#include "view/ui/framework/screens/eui_base_view.h"

// Lists the agreements of the privacy document. Those that need the player's consent share a row, which opens the
// consent window. Each other agreement has its own row, which opens its page.
class AgreementListWindow : public EUIBaseView {
public:
    Ref<Object> rows;
    Ref<Button> unitBtn;      // One row for all agreements that need consent.
    Ref<Object> emptyNotice;  // Shown when there are no rows.

    // Text keys of the separators: between names, before the last of two, and before the last of more.
    std::string between, beforeLastOfTwo, beforeLast;
    WebviewOrientation pageOrientation = WebviewOrientation::LandscapeLeft;

    void Init(const AgreementInfo& document);

    RECORD_OF_BASE(AgreementListWindow, EUIBaseView, rows, unitBtn, emptyNotice, between, beforeLastOfTwo, beforeLast,
                   pageOrientation)

private:
    std::string Joined(const std::vector<std::string>& names) const;
    void AddRow(const Agreement& agreement);
};

// The list that the game's own screens open.
class NewPrivacyWindow : public AgreementListWindow {
public:
    static void Show(Scope& scope, int sortingOrder, std::function<void()> closed = {});

    RECORD_OF_BASE(NewPrivacyWindow, AgreementListWindow)
};

// The list that the consent flow opens.
class PrivacySumWindow : public AgreementListWindow {
public:
    static void Show(Scope& scope, int sortingOrder, std::function<void()> closed = {});

    RECORD_OF_BASE(PrivacySumWindow, AgreementListWindow)
};
