#pragma once

class BasePayAgent;
class Scope;

namespace PaymentService {

// The store that takes the money in this distribution. Null if nothing is sold for money.
BasePayAgent* GetPayAgent(Scope& app);

}  // namespace PaymentService
