#include "meta/windows/accounts/account_information_row.h"

#include "engine/object/object.h"

void AccountInformationRow::Show(std::string_view text) {
    value->SetText(text);
    GetObject().SetActive(!text.empty());
}
