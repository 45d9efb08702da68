#include "online/services/privacy/privacy_document.h"

#include <vector>

#include "online/platform/http/web_origin.h"
#include "online/platform/kit/storage/data_helper.h"
#include "online/platform/kit/storage/json_text.h"

namespace {

struct LoosePrivacyDocument {
    struct Link {
        std::string name, url;
        RawJson isAuthorized;
        RECORD(Link, name, url, isAuthorized)
    };

    RawJson id, gameVersion;
    std::vector<Link> agreements;
    std::optional<RawJson> modalConfig;
    RECORD(LoosePrivacyDocument, id, gameVersion, agreements, modalConfig)
};

template <typename T>
std::optional<T> PrivacyRecordOrNone(std::string_view json) {
    try {
        return JsonHelper::ParseJson<T>(json);
    } catch (const JsonError&) {
        return std::nullopt;
    }
}

}  // namespace

bool PrivacyModalConfig::IsVisible() const { return PrivacyDocument::ReadsAsTrue(TextOfJson(modalVisible)); }

std::optional<AgreementInfo> PrivacyDocument::Parse(std::string_view json, const std::string& server) {
    const auto loose = PrivacyRecordOrNone<LoosePrivacyDocument>(json);
    if (!loose) return std::nullopt;
    AgreementInfo document{TextOfJson(loose->id), TextOfJson(loose->gameVersion), {}, loose->modalConfig};
    for (const LoosePrivacyDocument::Link& link : loose->agreements) {
        const std::string url = link.url.starts_with('/') ? ResolveUrl(server, link.url).value_or("") : link.url;
        document.Agreements.push_back({link.name, url, ReadsAsTrue(TextOfJson(link.isAuthorized))});
    }
    return document;
}

std::optional<PrivacyModalConfig> PrivacyDocument::ModalConfigOf(const AgreementInfo& document) {
    return PrivacyRecordOrNone<PrivacyModalConfig>(TextOfJson(document.ModalConfig.value_or(RawJson())));
}

bool PrivacyDocument::ReadsAsTrue(std::string_view text) {
    return Miscs::EqualsIgnoringCase(Miscs::Trim(text), "true");
}

std::optional<PrivacyConfig> PrivacyConfig::GetConfig(const DataHelper& files) {
    return files.ReadObject<PrivacyConfig>(files.ReadOnlyPath("PrivacyConfig"));
}
