#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <vector>

// What the game shows of a web page: its texts, links and forms, one below the other.
struct WebPage {
    enum class Kind { Heading, Text, Link, Field, Password, Button };

    struct Part {
        Kind kind = Kind::Text;
        std::string text;     // For a field, the name under which it is sent.
        std::string address;  // Where a link leads, and where the form of a field or a button is sent.
        int form = 0;         // The fields of one form have its number.
    };
    struct Refresh {
        std::string address;
        int seconds = 0;
    };

    static constexpr size_t MostBytes = 128 << 10;

    // Nullopt if the page would take long to read or to show.
    static std::optional<WebPage> Read(std::string html);

    std::string title;
    std::vector<Part> parts;
    std::optional<Refresh> refresh;
};
