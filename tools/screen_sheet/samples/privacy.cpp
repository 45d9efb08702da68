/*
 * Shows the consent window and the agreement lists with the agreements packed with the game. Each
 * sample parses the packed file for the current language; some then lengthen the result before
 * they pass it to the window.
 */
#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "meta/windows/privacy/agreement_list_window.h"
#include "meta/windows/privacy/privacy_pop_window.h"
#include "online/services/privacy/privacy_document.h"
#include "screen_sheet/samples/sample_lists.h"
#include "sim/data/localization.h"

namespace {

// Returns a freshly parsed document on each call, so callers may change theirs without touching
// another sample.
AgreementInfo PackedAgreements(Object& screen) {
    const bool isEnglish = screen.GetScope().Need<Localization>().GetLanguage() == Localization::English;
    const char* file = isEnglish ? "server/agreements.en.json" : "server/agreements.zh.json";
    return PrivacyDocument::Parse(ReadFile(PackedDataFolder() / file).value(), "http://127.0.0.1").value();
}

// The two functions differ only in the last argument, which separates asking for consent from the
// ":agreed" state.
void AskForConsent(Object& screen) { screen.Get<PrivacyPopWindow>()->Init(PackedAgreements(screen), false); }
void OfferToWithdraw(Object& screen) { screen.Get<PrivacyPopWindow>()->Init(PackedAgreements(screen), true); }

void AskAtLength(Object& screen) {
    AgreementInfo document = PackedAgreements(screen);
    PrivacyModalConfig texts = PrivacyDocument::ModalConfigOf(document).value();
    // Each round appends the text to itself after a blank line, so four rounds give sixteen
    // copies.
    for (int doubling = 0; doubling < 4; ++doubling) texts.text += "\n\n" + texts.text;
    // The document keeps these texts as raw JSON, so the changed ones must be written back or the
    // window would get the short text.
    document.ModalConfig = RawJson{WriteJson(texts)};
    screen.Get<PrivacyPopWindow>()->Init(document, false);
}

void ListAgreements(Object& screen) { screen.Get<AgreementListWindow>()->Init(PackedAgreements(screen)); }

void ListManyAgreements(Object& screen) {
    AgreementInfo document = PackedAgreements(screen);
    for (int more = 0; more < 4; ++more) {
        // Loops over a new copy, because adding to the list being walked would invalidate its
        // iterators.
        for (Agreement agreement : PackedAgreements(screen).Agreements) {
            // Only the first added set is marked as authorized, so both states appear. The list
            // ends up five times as long as the packed one.
            agreement.IsAuthorized = more == 0;
            document.Agreements.push_back(agreement);
        }
    }
    screen.Get<AgreementListWindow>()->Init(document);
}

}  // namespace

SampleList PrivacySamples() {
    return {
        {"PrivacyPopWindow", AskForConsent},           {"PrivacyPopWindow:agreed", OfferToWithdraw},
        {"PrivacyPopWindow:long", AskAtLength},        {"NewPrivacyWindow", ListAgreements},
        {"NewPrivacyWindow:many", ListManyAgreements}, {"PrivacySumWindow", ListAgreements},
    };
}
