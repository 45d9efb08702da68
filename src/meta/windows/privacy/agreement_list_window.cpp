/*
 * Lists the agreements of the privacy document. Those that need consent share one row, whose
 * button asks PrivacyViewManager for its pop window; each of the others gets a row that opens its
 * page. Both Show functions go through OpenAgreementList, which opens the window and then fills it
 * with Init.
 */
#include "meta/windows/privacy/agreement_list_window.h"

#include <utility>

#include "engine/app/app.h"
#include "engine/base/log.h"
#include "engine/template/templates.h"
#include "meta/windows/privacy/agreement_links.h"
#include "meta/windows/privacy/privacy_window.h"
#include "online/platform/kit/storage/json_helper.h"
#include "online/services/privacy/privacy_view_manager.h"
#include "sim/data/localization.h"

namespace {

// The record name of T is also the key of its view. A missing document becomes an empty one, so
// that Init still runs and shows the notice.
template <typename T>
void OpenAgreementList(Scope& scope, int sortingOrder, std::function<void()> closed) {
    const auto document = scope.Need<PrivacyViewManager>().GetAssetJObject();
    OpenPrivacyWindow<T>(scope, std::string(T::RecordName()), sortingOrder, std::move(closed))
        ->Init(document.value_or(AgreementInfo()));
}

}  // namespace

void NewPrivacyWindow::Show(Scope& scope, int sortingOrder, std::function<void()> closed) {
    OpenAgreementList<NewPrivacyWindow>(scope, sortingOrder, std::move(closed));
}

void PrivacySumWindow::Show(Scope& scope, int sortingOrder, std::function<void()> closed) {
    OpenAgreementList<PrivacySumWindow>(scope, sortingOrder, std::move(closed));
}

// Call this once for each window: it adds rows and a click listener without removing those of an
// earlier call.
void AgreementListWindow::Init(const AgreementInfo& document) {
    const bool isEmpty = document.Agreements.empty();
    unitBtn->GetObject().SetActive(!isEmpty);
    emptyNotice->SetActive(isEmpty);
    if (isEmpty) return LogError("下发的隐私json中，不存在字段agreements的值{}", JsonHelper::ToJson(document));

    std::vector<std::string> accepted;
    for (const Agreement& agreement : document.Agreements) {
        agreement.IsAuthorized ? accepted.push_back(agreement.Name) : AddRow(agreement);
    }
    unitBtn->GetObject().FindWithin("names")->Get<Label>()->SetText(Joined(accepted));
    unitBtn->onClick.Listen(*this, [this] {
        constexpr int InFrontOfAll = 32767;
        GetScope().Need<PrivacyViewManager>().ShowPopWindow(InFrontOfAll, {});
    });
}

std::string AgreementListWindow::Joined(const std::vector<std::string>& names) const {
    const auto& texts = GetScope().Need<Localization>();
    std::string joined;
    for (size_t place = 0; place < names.size(); ++place) {
        const bool isLast = place + 1 == names.size();
        // A single name gets no separator. With two names, place 1 takes beforeLastOfTwo; with
        // three, place 1 takes between and place 2 takes beforeLast.
        if (place > 0) joined += texts.GetLocalizedStr(!isLast ? between : place == 1 ? beforeLastOfTwo : beforeLast);
        joined += names[place];
    }
    return joined;
}

void AgreementListWindow::AddRow(const Agreement& agreement) {
    Object& row = *GetScope().Need<Templates>().Instantiate("agreement_row", *rows);
    row.FindWithin("names")->Get<Label>()->SetText(agreement.Name);
    // The closure keeps its own copy of the address, because the document is a temporary of
    // OpenAgreementList and is gone when the row is pressed.
    row.Get<Button>()->onClick.Listen(*this, [this, link = agreement.Url] {
        AgreementLinks::Open(GetScope().Need<App>(), link, pageOrientation, true);
    });
}
