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
        std::string text;     // For a field, its name in the form.
        std::string address;  // The target of a link. For a field or a button, the address to which its form is sent.
        int form = 0;         // Fields and buttons of the same form share this number.
    };
    struct Refresh {
        std::string address;
        int seconds = 0;
    };

    static constexpr size_t MostBytes = 128 << 10;

    // Nullopt if the page is too large or has too many tags.
    static std::optional<WebPage> Read(std::string html);

    std::string title;
    std::vector<Part> parts;
    std::optional<Refresh> refresh;
};
