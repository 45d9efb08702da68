/*
 * Finds the addresses that BaseApi needs, in a fixed order: one already known, the one in the
 * settings, and last one obtained after finding a login server. Callers that arrive during a
 * search share it through _running. Init does not tell them whether an address was found.
 */
#include "online/realname/engine/real_name_servers.h"

#include <fmt/format.h>

#include "engine/base/scope.h"
#include "engine/random/random.h"
#include "online/platform/kit/common_agent.h"
#include "online/platform/kit/log/log_helper.h"
#include "online/realname/net/base_api.h"
#include "online/realname/records/real_name_config.h"

RealNameServers::RealNameServers(Scope& app)
    : _calls(app.Get<BaseApi>()),
      _common(app.Get<CommonAgent>()),
      _settings(app.Get<RealNameSettings>()),
      _random(app.Get<Random>()),
      _log(app.Get<KitLog>()) {}

Task<> RealNameServers::Init() {
    // A finished search is replaced by a new one. After a success that costs little, because Seek
    // returns as soon as it sees SdkSvr.
    if (!_running || _running->Done()) _running = Seek();
    return *_running;
}

Task<> RealNameServers::Seek() {
    if (_calls.SdkSvr) co_return;
    if (const auto configured = IPUtil::ParseToIP_Port(_settings.Config().DefaultRealNameSvr))
        co_return _calls.SetSvrData(ServerType::sdk, configured);

    const bool knowsLogin = co_await SeekLoginServer();
    bool knowsSdk = co_await _calls.Init(ServerType::sdk, !knowsLogin);
    // The second try always passes true. It differs from the first only if a login server was
    // known.
    if (!knowsSdk) {
        _log.Log(fmt::format("cannot get sdk from {}:{}", _calls.LoginIP(), _calls.LoginPort()));
        knowsSdk = co_await _calls.Init(ServerType::sdk, true);
    }
    _log.Log(fmt::format("RealNameAgent init end initLoginResult {} initSdkResult{}", knowsLogin, knowsSdk));
}

Task<bool> RealNameServers::SeekLoginServer() {
    const CommonConfig& config = _common.Config();
    // The configured list wins even over a login address that is already known. Here true means
    // that an address was chosen, not that the server has answered.
    if (config.IsUseDefaultServerIP && !config.DefaultLoginIPs.empty()) {
        const auto& chosen = config.DefaultLoginIPs[size_t(_random.Int(0, int(config.DefaultLoginIPs.size())))];
        _log.Log(fmt::format("初始化登录服为 {}", chosen));
        _calls.SetSvrData(ServerType::login, IPUtil::ParseToIP_Port(chosen));
        co_return true;
    }
    if (!_calls.LoginIP().empty()) co_return true;
    co_return co_await _calls.Init(ServerType::login, false);
}
