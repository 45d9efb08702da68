#pragma once

#include <vector>

#include "online/platform/http/certificate_pins.h"

struct x509_store_ctx_st;

// Makes OpenSSL validate all certificates of a handshake, despite errors. Empty on failure.
std::vector<ChainElement> ExamineChain(x509_store_ctx_st* handshake);
