#include "meta/windows/pages/web_page.h"

#include <gmock/gmock.h>

#include <string>

namespace web_page_test {

using testing::ElementsAre;

std::string Repeated(const std::string& text, int times) {
    std::string all;
    for (int i = 0; i < times; ++i) all += text;
    return all;
}

std::vector<std::string> PartsOf(const WebPage& page) {
    constexpr std::string_view Signs = "#-@_*!";  // One sign for each kind of part.
    std::vector<std::string> parts;
    for (const WebPage::Part& part : page.parts) {
        parts.push_back(Signs[size_t(part.kind)] + part.text);
        if (!part.address.empty()) parts.back() += " > " + part.address + " " + std::to_string(part.form);
    }
    return parts;
}

TEST(WebPage, IsReadAsItsTextsLinksAndForms) {
    const auto page = WebPage::Read(R"(<!DOCTYPE html><title>Your
        account</title><meta http-equiv="Refresh" content="3; URL=/next;a">
        <style>p { color: red }</style><h1>Your account</h1><p>Tom &amp; <b>Jerry</b>
          &#60;color=red&#62;</p><script>alert("no")</script>
        loose <a href="/a?b=1&amp;c=2">a link</a> text<br>and more
        <form action="/one"><p>Name</p><input name="name"><input type="password" name="secret"><button>Send</button></form>
        <form action="/two"><button>Delete</button></form>)");
    ASSERT_TRUE(page);
    EXPECT_EQ(page->title, "Your account");
    EXPECT_EQ(page->refresh->address, "/next;a");
    EXPECT_EQ(page->refresh->seconds, 3);
    EXPECT_THAT(PartsOf(*page), ElementsAre("#Your account", "-Tom & Jerry <color=red>", "-loose",
                                            "@a link > /a?b=1&c=2 0", "-text", "-and more", "-Name", "_name > /one 1",
                                            "*secret > /one 1", "!Send > /one 1", "!Delete > /two 2"));
}

TEST(WebPage, ThatWouldTakeLongIsNoneAndOthersCostLittle) {
    EXPECT_FALSE(WebPage::Read(std::string(1'000'000, 'a')));
    EXPECT_FALSE(WebPage::Read(Repeated("<p>", 40'000)));
    std::string formats;
    for (int i = 0; i < 290; ++i) formats += "<b id=" + std::to_string(i) + ">";
    const std::string hostile[] = {Repeated("<div>", 600),
                                   Repeated("<a href=/><table>", 300),
                                   "<p>" + formats + Repeated("<p>x", 290),
                                   "\xFF\xFE<a href=\"\xC3\">\0<",
                                   "",
                                   "<!--"};
    for (const std::string& html : hostile) EXPECT_LE(WebPage::Read(html)->parts.size(), 600);
}

}  // namespace web_page_test
