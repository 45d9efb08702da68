#include "engine/record/math_json.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

void JsonForm<Color>::Write(JsonWriter& json, Color color) {
    const auto part = [](float value) { return uint32_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    json.Text(fmt::format("#{:02X}{:02X}{:02X}{:02X}", part(color.r), part(color.g), part(color.b), part(color.a)));
}

void JsonForm<Color>::Read(JsonReader& json, Color& color) {
    const std::string_view text = json.Text();
    uint32_t digits = 0;
    const bool complete = text.starts_with('#') && (text.size() == 7 || text.size() == 9) &&
                          std::from_chars(text.data() + 1, text.end(), digits, 16).ptr == text.end();
    if (!complete) json.Fail("expected a colour such as \"#FFCC00\"");
    color = text.size() == 9 ? Color::Hex(digits >> 8, float(digits & 255) / 255) : Color::Hex(digits);
}
