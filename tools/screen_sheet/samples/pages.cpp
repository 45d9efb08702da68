/*
 * Shows the web page view with packed agreements, with a form, while waiting and after a failure.
 * Both page samples choose English or Chinese text by the current language, turn HTML into a
 * WebPage and hand it to the view.
 */
#include <fmt/format.h>

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "meta/windows/pages/web_page_view.h"
#include "screen_sheet/samples/sample_lists.h"
#include "sim/data/localization.h"

namespace {

bool IsShownInEnglish(Object& screen) {
    return screen.GetScope().Need<Localization>().GetLanguage() == Localization::English;
}

// Joins two texts, so that the page is longer than the window.
void ShowAgreements(Object& screen) {
    std::string html;
    for (const char* name : {"terms", "privacy"}) {
        // Every language other than English gets the Chinese files, so "terms" becomes
        // terms.zh.html there.
        const char* language = IsShownInEnglish(screen) ? "en" : "zh";
        html += ReadFile(PackedDataFolder() / fmt::format("server/agreement/{}.{}.html", name, language)).value();
    }
    screen.Get<WebPageView>()->ShowPage(*WebPage::Read(html));
}

// Both texts have the same parts: a title, a form with a plain and a password input, and a link
// outside the form. Some tags are left open, as HTML allows. A change to one text belongs in the
// other too.
void ShowForm(Object& screen) {
    const char* english =
        "<title>Add an e-mail address</title><p>We have sent you a code. It holds for ten minutes.<form><p>The code"
        "<input name=code><p>Your password<input type=password><button>Add the address</button></form><a>Close</a>";
    const char* chinese =
        "<title>绑定邮箱</title><p>验证码已发送，十分钟内有效。<form><p>验证码<input name=code><p>密码"
        "<input type=password><button>绑定</button></form><a>关闭</a>";
    screen.Get<WebPageView>()->ShowPage(*WebPage::Read(IsShownInEnglish(screen) ? english : chinese));
}

}  // namespace

SampleList PageSamples() {
    return {
        {"web_page_view", ShowAgreements},
        {"web_page_view:form", ShowForm},
        {"web_page_view:waiting", [](Object& screen) { screen.Get<WebPageView>()->ShowWaiting(); }},
        {"web_page_view:failure", [](Object& screen) { screen.Get<WebPageView>()->ShowFailure([] {}); }},
    };
}
