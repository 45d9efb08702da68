#pragma once

#include <vector>

#include "online/platform/http/certificate_pins.h"

struct x509_store_ctx_st;

// Has OpenSSL validate the certificates of a handshake to the end, past every error, and tells what it found.
// Empty when it could not.
std::vector<ChainElement> ExamineChain(x509_store_ctx_st* handshake);
