#include "meta/windows/accounts/account_term.h"

#include <utility>

#include "engine/app/app.h"
#include "engine/ui/text/label.h"
#include "online/accounts/session/account_texts.h"

void AccountTerm::SetTerm(std::string term) {
    _term = std::move(term);
    Show();
}

void AccountTerm::Created() {
    GetScope().Need<App>().Get<Accounts::Localization>().OnLocalizeEvent.Listen(*this, [this] { Show(); });
    Show();
}

void AccountTerm::Show() const {
    if (!_term.empty())
        GetObject().Get<Label>()->SetText(GetScope().Need<App>().Get<Accounts::Localization>().Text(_term));
}
