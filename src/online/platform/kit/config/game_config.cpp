#include "online/platform/kit/config/game_config.h"

#include <algorithm>

namespace {

// Finds the type by its name, because the two enums have different numbers.
template <typename Kind>
UniversalSdkType UniversalNamesake(std::optional<Kind> kind) {
    if (!kind) return UniversalSdkType::Unknown;
    const std::string name = EnumName(*kind);
    if (name == std::to_string(int(*kind))) return UniversalSdkType::Unknown;  // The enum has no such member.
    return ParseEnum<UniversalSdkType>(name, LetterCase::Ignored).value();
}

}  // namespace

const PasswordAuthGrantType* DistroInfo::GetPasswordAuth() const {
    if (!GrantTypes) return nullptr;
    const auto grant = std::ranges::find_if(*GrantTypes, &GrantType::IsPasswordAuth);
    return grant == GrantTypes->end() ? nullptr : &grant->Password;
}

UniversalSdkType GameConfig::GetDefaultGrantTypeKey() const {
    if (!Distro.GrantTypes || Distro.GrantTypes->empty()) return UniversalSdkType::Unknown;
    return GetSdkTypeFromGrantType(Distro.GrantTypes->front());
}

UniversalSdkType GameConfig::GetDefaultPayTypeKey() const {
    return Distro.PayTypes.empty() ? UniversalSdkType::Unknown : GetSdkTypeFromPayType(Distro.PayTypes.front());
}

std::optional<std::vector<UniversalSdkType>> GameConfig::GetAllGrantTypeKey() const {
    if (!Distro.GrantTypes) return std::nullopt;
    std::vector<UniversalSdkType> keys;
    for (const GrantType& grant : *Distro.GrantTypes) keys.push_back(GetSdkTypeFromGrantType(grant));
    return keys;
}

UniversalSdkType GameConfig::GetSdkTypeFromGrantType(const GrantType& grant) {
    if (!grant.IsPasswordAuth()) return UniversalNamesake(ParseEnum<Distribution::LoginType>(grant.Type));
    switch (grant.Password.AllowLogin) {
        case PasswordAuthAccountType::Email:
        case PasswordAuthAccountType::PhoneAndEmail:
            return UniversalSdkType::Email;
        case PasswordAuthAccountType::Phone:
            return UniversalSdkType::Phone;
    }
    return UniversalSdkType::Unknown;
}

UniversalSdkType GameConfig::GetSdkTypeFromPayType(const NativePaymentType& payment) {
    const auto type = ParseEnum<Distribution::PayType>(payment.Type);
    return type == Distribution::PayType::AppleIAP ? UniversalSdkType::Apple : UniversalNamesake(type);
}

void GameConfig::Trim() {
    for (std::string* text : {&Id, &Name, &Version}) *text = std::string(Miscs::Trim(*text));
}
