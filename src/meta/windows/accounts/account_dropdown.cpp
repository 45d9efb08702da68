#include "meta/windows/accounts/account_dropdown.h"

#include <fmt/ranges.h>

#include "engine/base/log.h"
#include "engine/motion/tweens.h"
#include "online/accounts/session/account_state_manager.h"

void AccountDropdown::Created() {
    accountsDropdown->onPicked.Listen(*this, [this](int index) { OnDropdownValueChanged(index); });
    ViewLoadAccounts();
    if (TargetInputField->Text().empty()) InvokeFirstValue();
}

void AccountDropdown::ViewLoadAccounts() {
    if (const auto* accounts = GetScope().Find<AccountStateManager>())
        accountsDropdown->SetOptions(accounts->Core.Cache.UsedAccounts());
    accountsDropdown->GetObject().SetActive(!accountsDropdown->Options().empty());
}

void AccountDropdown::InvokeFirstValue() {
    if (!accountsDropdown->Options().empty()) OnDropdownValueChanged(0);
}

void AccountDropdown::OnDropdownValueChanged(int index) {
    const std::string& account = accountsDropdown->Options()[size_t(index)];
    LogInfo("OnDropdownValueChanged:{}", account);
    TargetInputField->SetText(account);
}

void DropDownItemRemove::RemoveDropDownItem() {
    constexpr float SecondsUntilItOpensAgain = 0.2f;
    const Ref<Object> row = GetObject().Parent();
    Ref<Object> above = row->Parent();
    while (!above->Get<Dropdown>()) above = above->Parent();
    const Ref<Dropdown> list = above->Get<Dropdown>();

    std::vector<std::string> accounts = list->Options();
    LogInfo("before remove:{}", fmt::join(accounts, ","));
    accounts.erase(accounts.begin() + row->SiblingIndex());
    LogInfo("after remove:{}", fmt::join(accounts, ","));
    list->Hide();
    list->SetOptions(std::move(accounts));
    GetScope().Need<Tweens>().After(*list, SecondsUntilItOpensAgain, [list] { list->Show(); });
}
