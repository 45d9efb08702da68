#include "online/platform/kit/net_localization.h"

#include "engine/base/scope.h"
#include "sim/data/localization.h"

std::string NetLocalization::GetNetLocalization(std::string_view key, std::string_view language,
                                                std::string_view defaultStr) const {
    return Translated(_injected ? _injected->GetNetLocalization(key, language, defaultStr) : defaultStr);
}

std::string NetLocalization::GetErrorCodeLocalization(Err err, std::string_view defaultStr) const {
    return Translated(_injected ? _injected->GetErrorCodeLocalization(err, defaultStr) : defaultStr);
}

bool NetLocalization::Import_CSV(std::string_view content, LocalizationUpdateMode mode) {
    return _injected && _injected->Import_CSV(content, mode);
}

std::string NetLocalization::Format(std::string_view key, std::string_view defaultStr,
                                    const std::vector<std::string>& arguments) const {
    return Translated(_injected ? _injected->GetNetLocalization(key, "", defaultStr) : defaultStr, arguments);
}

std::string NetLocalization::Translated(std::string_view text, const std::vector<std::string>& arguments) const {
    const auto* texts = _app.Find<Localization>();
    return texts ? texts->Translate(text, arguments) : Localization().Translate(text, arguments);
}
