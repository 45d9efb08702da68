/*
 * Escapes byte by byte, so a character of several bytes becomes several escapes: "é" gives
 * "%C3%A9".
 */
#include "engine/text/uri.h"

#include <fmt/format.h>

std::string EscapeUriData(std::string_view text) {
    constexpr std::string_view Unreserved = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string escaped;
    for (const char byte : text) {
        if (Unreserved.find(byte) != std::string_view::npos) {
            escaped += byte;
        } else {
            // As a signed char, a byte above 0x7F would print as a negative number.
            escaped += fmt::format("%{:02X}", static_cast<unsigned char>(byte));
        }
    }
    return escaped;
}
