#include "meta/windows/accounts/account_term.h"

#include <utility>

#include "engine/app/app.h"
#include "engine/text/rich_text.h"
#include "engine/ui/text/label.h"
#include "online/accounts/session/account_texts.h"

void AccountTerm::SetTerm(std::string term, std::string argument) {
    _term = std::move(term);
    _argument = std::move(argument);
    Show();
}

void AccountTerm::Created() {
    GetScope().Need<App>().Get<Accounts::Localization>().OnLocalizeEvent.Listen(*this, [this] { Show(); });
    Show();
}

void AccountTerm::Show() const {
    if (_term.empty()) return;
    const auto& texts = GetScope().Need<App>().Get<Accounts::Localization>();
    GetObject().Get<Label>()->SetText(texts.Text(_term, Miscs::EscapeMarkup(_argument)));
}
