#include "server/calls/html_page.h"

#include <fmt/format.h>

#include <string_view>

#include "online/services/web_view/web_view.h"

namespace {

// Styles for browsers. The game's page reader ignores them.
constexpr std::string_view BrowserLook = R"(<meta name="viewport" content="width=device-width">
<style>
body { max-width: 30em; margin: 4em auto; padding: 0 1.5em; font: 18px/1.5 sans-serif }
body { color: #46301f; background: #f6e8c8 }
h1 { font: bold 1.6em serif }
a { color: #1f6660 }
input, button { font: inherit; padding: .6em 1.2em; border: 1px solid #be8f5c; border-radius: .4em }
button { margin-top: 1em; color: #fff4dc; background: #2a736c; border-color: #2a736c }
</style>)";

std::string EscapedForHtml(std::string_view text) {
    std::string escaped;
    for (const char character : text) {
        const bool isMarkup = std::string_view("<>&\"'").find(character) != std::string_view::npos;
        escaped += isMarkup ? fmt::format("&#{};", int(character)) : std::string(1, character);
    }
    return escaped;
}

}  // namespace

std::string ScriptMessage(std::string_view pathAndQuery) {
    return fmt::format("{}{}", WebMessage::OurScheme, pathAndQuery);
}

HtmlPage::HtmlPage(const ServerCall& call, std::string_view title)
    : _call(call),
      _head(fmt::format("<meta charset=\"utf-8\"><title>{}</title>{}", EscapedForHtml(title), BrowserLook)),
      _body(fmt::format("<h1>{}</h1>\n", EscapedForHtml(title))) {}

HtmlPage& HtmlPage::Paragraph(std::string_view text) {
    _body += fmt::format("<p>{}</p>\n", EscapedForHtml(text));
    return *this;
}

HtmlPage& HtmlPage::Link(std::string_view text, std::string_view address) {
    _body += fmt::format("<p><a href=\"{}\">{}</a></p>\n", EscapedForHtml(address), EscapedForHtml(text));
    return *this;
}

HtmlPage& HtmlPage::CloseLink() { return Link(_call.Text("close"), ScriptMessage("close")); }

HtmlPage& HtmlPage::Form(std::string_view address, const std::vector<Input>& inputs, std::string_view button) {
    _body += fmt::format("<form method=\"post\" action=\"{}\">\n", EscapedForHtml(address));
    for (const Input& input : inputs) {
        Paragraph(input.label);
        _body += fmt::format("<input type=\"{}\" name=\"{}\">\n", input.isPassword ? "password" : "text",
                             EscapedForHtml(input.name));
    }
    _body += fmt::format("<button type=\"submit\">{}</button>\n</form>\n", EscapedForHtml(button));
    return *this;
}

HtmlPage& HtmlPage::GoOnTo(std::string_view address, int afterSeconds) {
    _head += fmt::format("<meta http-equiv=\"refresh\" content=\"{}; url={}\">", afterSeconds, EscapedForHtml(address));
    return *this;
}

HttpAnswer HtmlPage::Answer(int status) const {
    HttpAnswer answer =
        HttpAnswer::Html(fmt::format("<!DOCTYPE html>\n<html lang=\"{}\"><head>{}</head><body>\n{}</body></html>\n",
                                     _call.speaksChinese ? "zh" : "en", _head, _body));
    answer.status = status;
    answer.headers.emplace_back("Cache-Control", "no-store");
    return answer;
}
