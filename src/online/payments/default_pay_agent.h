#pragma once

class BasePayAgent;
class Scope;

namespace PaymentService {

// Stands for the store that takes the money in this distribution. Null where nothing is sold for money.
BasePayAgent* GetPayAgent(Scope& app);

}  // namespace PaymentService
