#include "online/services/sdk_context.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <string_view>

#include "online/platform/kit/languages.h"
#include "online/services/native_adapter.h"

SdkContext SdkContext::From(Scope& app, std::string distroId, std::string gameLang, std::string version,
                            std::string gameId) {
    const Device& device = app.Get<Device>();
    SdkContext context(device);
    context.SetGameLang(std::move(gameLang));
    context.SetLocale(device.Region().empty() ? device.Language() : device.Language() + "-" + device.Region());
    context.SetDistroId(std::move(distroId));
    context.SetUniqueId(app.Get<NativeAdapter>().GetUniqueId());
    context.SetSDKVersion("1.19.20.0");
    context.SetGameVersion(std::move(version));
    context.SetGameId(std::move(gameId));
    return context;
}

HttpClient& SdkContext::PrepareHttpClient(HttpClient& client) {
    _headers = &client.DefaultRequestHeaders();
    for (int which = 0; which < ValueCount; ++which) Set(Value(which), _values[which]);
    SetGameLang(_gameLang);
    SetToken(_token);
    return client;
}

void SdkContext::SetGameLang(std::string language) {
    _gameLang = std::move(language);
    if (!_headers) return;
    const auto accepted = LanguageIdTransformer::AcceptLanguages(_gameLang, _device);
    _headers->Set("Accept-Language", fmt::to_string(fmt::join(accepted, ", ")));
    _headers->Set("x-game-lang", _gameLang);
}

void SdkContext::SetToken(std::string token) {
    _token = std::move(token);
    if (!_headers) return;
    _token.empty() ? _headers->Remove("Authorization") : _headers->Set("Authorization", "Bearer " + _token);
}

void SdkContext::Set(Value which, std::string value) {
    constexpr std::string_view names[ValueCount] = {"x-distro-id",    "x-unique-id", "x-locale",
                                                    "x-game-version", "x-game-id",   "x-sdk-version"};
    _values[which] = std::move(value);
    if (_headers) _headers->Set(names[which], _values[which]);
}
