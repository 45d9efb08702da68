#pragma once

#include <cstddef>
#include <string>
#include <string_view>

// So many bytes of the system's randomness, as Base64URL.
std::string NewSecret(size_t bytes = 32);

// Six digits derived from a secret. The server stores that in the code's place, and can send the same code again.
std::string VerificationCodeOf(std::string_view secret);

// What the database holds in a secret's place. Not for passwords, which can be guessed.
std::string DigestOfSecret(std::string_view secret);
