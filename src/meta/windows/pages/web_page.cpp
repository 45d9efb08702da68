#include "meta/windows/pages/web_page.h"

#include <gumbo.h>

#include <algorithm>
#include <memory>
#include <string_view>
#include <utility>

#include "engine/text/numbers.h"
#include "engine/text/strings.h"

namespace {

// Pages with more tags are rejected. The parser can turn a few badly nested tags into very many.
constexpr ptrdiff_t MostTags = 600;

std::string AttributeOf(const GumboElement& element, const char* name) {
    const GumboAttribute* attribute = gumbo_get_attribute(&element.attributes, name);
    return attribute ? attribute->value : "";
}

// Parses "5; url=/next".
std::optional<WebPage::Refresh> ReadRefresh(const std::string& content) {
    const std::vector<std::string_view> halves = Miscs::Split(content, ';');
    WebPage::Refresh refresh;
    if (halves.size() < 2 || !TypeParse::TryParse(Miscs::Trim(halves[0]), refresh.seconds)) return std::nullopt;
    const std::string_view target = Miscs::Trim(std::string_view(content).substr(halves[0].size() + 1));
    constexpr std::string_view Name = "url=";
    if (!Miscs::EqualsIgnoringCase(target.substr(0, Name.size()), Name)) return std::nullopt;
    refresh.address = target.substr(Name.size());
    return refresh;
}

class WebPageReader {
public:
    WebPage page;

    void Read(const GumboNode& node) {
        if (node.type == GUMBO_NODE_ELEMENT) return ReadElement(node.v.element);
        if (node.type == GUMBO_NODE_TEXT || node.type == GUMBO_NODE_WHITESPACE) _text += node.v.text.text;
    }

private:
    using Kind = WebPage::Kind;

    void ReadElement(const GumboElement& element) {
        switch (element.tag) {
            case GUMBO_TAG_SCRIPT:
            case GUMBO_TAG_STYLE:
            case GUMBO_TAG_TEMPLATE:
                return;
            case GUMBO_TAG_B:
            case GUMBO_TAG_EM:
            case GUMBO_TAG_I:
            case GUMBO_TAG_SPAN:
            case GUMBO_TAG_STRONG:
                return ReadChildren(element);
            case GUMBO_TAG_TITLE:
                ReadChildren(element);
                page.title = TakeText();
                return;
            case GUMBO_TAG_META:
                if (Miscs::EqualsIgnoringCase(AttributeOf(element, "http-equiv"), "refresh"))
                    page.refresh = ReadRefresh(AttributeOf(element, "content"));
                return;
            case GUMBO_TAG_H1:
            case GUMBO_TAG_H2:
            case GUMBO_TAG_H3:
                return ReadWhole(element, {Kind::Heading});
            case GUMBO_TAG_A:
                return ReadWhole(element, {Kind::Link, "", AttributeOf(element, "href")});
            case GUMBO_TAG_BUTTON:
                return ReadWhole(element, {Kind::Button, "", _formAddress, _form});
            case GUMBO_TAG_FORM:
                ++_form;
                _formAddress = AttributeOf(element, "action");
                break;
            case GUMBO_TAG_INPUT: {
                const bool isPassword = Miscs::EqualsIgnoringCase(AttributeOf(element, "type"), "password");
                AddText({});
                page.parts.push_back(
                    {isPassword ? Kind::Password : Kind::Field, AttributeOf(element, "name"), _formAddress, _form});
                return;
            }
            default:
                break;
        }
        ReadWhole(element, {});
    }

    // Adds the element's text as a part of its own, separate from the text before and after it.
    void ReadWhole(const GumboElement& element, WebPage::Part part) {
        AddText({});
        ReadChildren(element);
        AddText(std::move(part));
    }

    void ReadChildren(const GumboElement& element) {
        for (unsigned i = 0; i < element.children.length; ++i)
            Read(*static_cast<const GumboNode*>(element.children.data[i]));
    }

    void AddText(WebPage::Part part) {
        part.text = TakeText();
        if (!part.text.empty()) page.parts.push_back(std::move(part));
    }

    // Returns and clears the collected text. Trims it, and replaces each run of white space by one blank.
    std::string TakeText() {
        std::ranges::replace_if(
            _text,
            [](char character) { return std::string_view("\t\n\f\r").find(character) != std::string_view::npos; }, ' ');
        const auto doubled = std::ranges::unique(_text, [](char a, char b) { return a == ' ' && b == ' '; });
        _text.erase(doubled.begin(), doubled.end());
        return std::string(Miscs::Trim(std::exchange(_text, "")));
    }

    std::string _text;  // The collected text that is not in a WebPage::Part yet.
    std::string _formAddress;
    int _form = 0;
};

}  // namespace

std::optional<WebPage> WebPage::Read(std::string html) {
    if (html.size() > MostBytes || std::ranges::count(html, '<') > MostTags) return std::nullopt;
    GumboOptions options = kGumboDefaultOptions;
    options.max_errors = 0;
    const auto destroy = [&](GumboOutput* output) { gumbo_destroy_output(&options, output); };
    const std::unique_ptr<GumboOutput, decltype(destroy)> document(
        gumbo_parse_with_options(&options, html.data(), html.size()), destroy);
    WebPageReader reader;
    reader.Read(*document->root);
    return std::move(reader.page);
}
