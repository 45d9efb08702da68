#include "server/accounts/guess.h"

#include "server/accounts/sessions.h"
#include "server/accounts/throttling.h"

Guess::Guess(ServerCall& call, GuessQuotas& quotas, const std::string& secret, std::optional<int64_t> player)
    : _quotas(quotas),
      _secret(secret),
      _secretAndCaller(secret + ' ' + call.request.callersNetwork),
      _isStranger(!player || !HasSignedInFromHere(call, *player)) {
    Spend(call, _quotas.ofACaller, _secretAndCaller);
    if (!_isStranger) return;
    if (const int64_t seconds = _quotas.ofAllStrangers.Take(_secret, call.now)) {
        _quotas.ofACaller.GiveBack(_secretAndCaller);
        RefuseFor(call, seconds);
    }
}

Guess::~Guess() {
    if (_counts) return;
    _quotas.ofACaller.GiveBack(_secretAndCaller);
    if (_isStranger) _quotas.ofAllStrangers.GiveBack(_secret);
}
