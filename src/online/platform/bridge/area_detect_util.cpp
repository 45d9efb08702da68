#include "online/platform/bridge/area_detect_util.h"

#include "engine/base/log.h"
#include "engine/base/scope.h"
#include "engine/device/device.h"
#include "engine/text/strings.h"

namespace {

bool WritesTraditionalChinese(std::string_view country) {
    return country == "HK" || country == "MO" || country == "TW";
}
bool IsCountryCodeOfChina(std::string_view country) { return country == "CN" || WritesTraditionalChinese(country); }

}  // namespace

AreaDetectUtil::AreaDetectUtil(Scope& app) : _device(app.Get<Device>()), _native(app.Get<NativeUtil>()) {}

bool AreaDetectUtil::IsChina(CountryDetectionStrategy strategy) const {
    if (strategy == CountryDetectionStrategy::SystemLanguage) return IsChinaBySystemLanguage();
    if (strategy == CountryDetectionStrategy::CultureInfo) return IsChinaByCultureInfo();
    return strategy == CountryDetectionStrategy::Native && IsChinaByNative();
}

bool AreaDetectUtil::IsChinaByNativeAndroid() const {
    return IsCountryCodeOfChina(LoggedCountry("IsChinaByNativeAndroid"));
}

bool AreaDetectUtil::IsChinaByNativeIOS() const {
    const std::string identifier = Miscs::ToUpper(NativeUtil::GetLocaleIdentifier());
    return IsCountryCodeOfChina(LoggedIosCountry("IsChinaByNativeIOS")) ||
           (identifier.starts_with("ZH_") && IsCountryCodeOfChina(identifier.substr(3)));
}

bool AreaDetectUtil::IsChinaMainLand(CountryDetectionStrategy strategy) const {
    if (strategy == CountryDetectionStrategy::SystemLanguage) return IsChinaMainLandBySystemLanguage();
    if (strategy == CountryDetectionStrategy::CultureInfo) return IsChinaMainLandByCultureInfo();
    return strategy == CountryDetectionStrategy::Native && IsChinaMainLandByNative();
}

bool AreaDetectUtil::IsChinaMainLandBySystemLanguage() const {
    return Detect(SystemLanguage::Chinese) || Detect(SystemLanguage::ChineseSimplified);
}

bool AreaDetectUtil::IsChinaMainLandByNativeAndroid() const {
    return LoggedCountry("IsChinaMainLandByNativeAndroid") == "CN";
}

bool AreaDetectUtil::IsChinaMainLandByNativeIOS() const {
    return LoggedIosCountry("IsChinaMainLandByNativeIOS") == "CN";
}

bool AreaDetectUtil::Detect(SystemLanguage language) const {
    if (_device.Language() != "zh") return language == SystemLanguage::Other;
    if (_device.Region().empty()) return language == SystemLanguage::Chinese;
    return language == (WritesTraditionalChinese(_device.Region()) ? SystemLanguage::ChineseTraditional
                                                                   : SystemLanguage::ChineseSimplified);
}

bool AreaDetectUtil::Detect(std::string_view countryCode, bool useIdentifier, std::string_view identifier) const {
    const std::string own = _native.GetCountryCode();
    if (!useIdentifier) return own == countryCode;
    return Miscs::EqualsIgnoringCase(own, countryCode) ||
           Miscs::EqualsIgnoringCase(NativeUtil::GetLocaleIdentifier(), identifier);
}

std::string AreaDetectUtil::CultureName() const {
    return _device.Language() + (_device.Region().empty() ? "" : "-" + _device.Region());
}

std::string AreaDetectUtil::LoggedCountry(const char* check) const {
    const std::string country = _native.GetCountryCode();
    LogInfo("{}:{}", check, country);
    return country;
}

std::string AreaDetectUtil::LoggedIosCountry(const char* check) const {
    const std::string country = _native.GetCountryCode();
    LogInfo("{} countryCode:{}, localIdentifier:{}", check, Miscs::ToLower(country), NativeUtil::GetLocaleIdentifier());
    return Miscs::ToUpper(country);
}
