#include "server/http/exchange.h"

#include <microhttpd.h>

#include <algorithm>

#include "engine/text/strings.h"

namespace {

std::string UnescapeFormText(std::string_view escaped) {
    std::string text(escaped);
    std::ranges::replace(text, '+', ' ');
    text.resize(MHD_http_unescape(text.data()));
    return text;
}

}  // namespace

NamedValues NamedValues::OfForm(std::string_view form) {
    NamedValues values;
    for (const std::string_view field : Miscs::Split(form, '&')) {
        const size_t equals = field.find('=');
        if (equals != field.npos)
            values.Add(UnescapeFormText(field.substr(0, equals)), UnescapeFormText(field.substr(equals + 1)));
    }
    return values;
}

std::string_view NamedValues::operator[](std::string_view name) const {
    const auto found = _values.find(name);
    return found == _values.end() ? std::string_view() : found->second;
}
