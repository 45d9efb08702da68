#pragma once

#include <vector>

#include "online/platform/http/certificate_pins.h"

struct x509_store_ctx_st;

// Returns the handshake's certificates with the errors that OpenSSL finds in each. Empty if the check itself fails.
std::vector<ChainElement> ExamineChain(x509_store_ctx_st* handshake);
