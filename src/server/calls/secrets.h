#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// Random bytes from the system, as Base64URL.
std::string NewSecret(size_t bytes = 32);

// Six digits derived from a secret.
std::string VerificationCodeOf(std::string_view secret);

// A digest to store instead of a secret. Not for passwords, which can be guessed.
std::string DigestOfSecret(std::string_view secret);
