#pragma once

#include <string>
#include <string_view>

#include "online/platform/bridge/native_util.h"

class Device;

enum class CountryDetectionStrategy { SystemLanguage, CultureInfo, Native };
enum class SystemLanguage { Other, Chinese, ChineseSimplified, ChineseTraditional };

// Not used by the game yet. Guesses from the device's settings whether the player is in China.
class AreaDetectUtil {
public:
    explicit AreaDetectUtil(Scope& app);

    bool IsChina(CountryDetectionStrategy strategy) const;
    bool IsChinaBySystemLanguage() const { return !Detect(SystemLanguage::Other); }
    bool IsChinaByCultureInfo() const { return CultureName().starts_with("zh-"); }
    bool IsChinaByNative() const { return IsChinaByNativeAndroid(); }
    bool IsChinaByNativeAndroid() const;
    bool IsChinaByNativeIOS() const;

    bool IsChinaMainLand(CountryDetectionStrategy strategy) const;
    bool IsChinaMainLandBySystemLanguage() const;
    bool IsChinaMainLandByCultureInfo() const { return Detect("zh-CN"); }
    bool IsChinaMainLandByNative() const { return IsChinaMainLandByNativeAndroid(); }
    bool IsChinaMainLandByNativeAndroid() const;
    bool IsChinaMainLandByNativeIOS() const;

    // Whether the device has this language, culture or country.
    bool Detect(SystemLanguage language) const;
    bool Detect(std::string_view cultureName) const { return CultureName() == cultureName; }
    // With `useIdentifier`, also true if NativeUtil::GetLocaleIdentifier returns `identifier`.
    bool Detect(std::string_view countryCode, bool useIdentifier, std::string_view identifier) const;

private:
    std::string CultureName() const;
    std::string LoggedCountry(const char* check) const;
    std::string LoggedIosCountry(const char* check) const;

    const Device& _device;
    const NativeUtil& _native;
};
