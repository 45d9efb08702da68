#pragma once

#include <vector>

#include "online/platform/http/certificate_pins.h"

struct x509_store_ctx_st;

// Returns the server's chain of certificates, with the errors of each. Empty if the check itself fails.
std::vector<ChainElement> ExamineChain(x509_store_ctx_st* handshake);
