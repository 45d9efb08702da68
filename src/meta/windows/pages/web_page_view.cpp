#include "meta/windows/pages/web_page_view.h"

#include "engine/template/templates.h"
#include "engine/text/uri.h"
#include "view/ui/framework/screens/double_tap_guard.h"

namespace {

const char* TemplateOfPart(WebPage::Kind kind) {
    switch (kind) {
        case WebPage::Kind::Heading:
            return "web_page_heading";
        case WebPage::Kind::Text:
            return "web_page_text";
        case WebPage::Kind::Link:
            return "kit_button_plain";
        case WebPage::Kind::Button:
            return "kit_button";
        default:
            return "kit_field";
    }
}

}  // namespace

void WebPageView::ShowWaiting() {
    SetTitle("");
    _inputs.clear();
    scroll->Content().GetObject().DestroyChildren();
    notice->ShowWaiting();
}

void WebPageView::ShowFailure(std::function<void()> tryAgain) {
    ShowWaiting();
    notice->ShowFailure(std::move(tryAgain));
}

void WebPageView::ShowPage(const WebPage& page) {
    ShowWaiting();
    notice->Hide();
    SetTitle(page.title);
    for (const WebPage::Part& part : page.parts) {
        if (part.kind != WebPage::Kind::Heading || part.text != page.title) Add(part);
    }
    scroll->SetOffset({});
    scroll->GetObject().Get<DoubleTapGuard>()->Arm();  // Ignores taps on the content for a moment.
}

void WebPageView::SetTitle(const std::string& text) {
    title->SetText(text);
    ribbon->SetActive(!text.empty());
}

void WebPageView::Add(const WebPage::Part& part) {
    Object& made = *GetScope().Need<Templates>().Instantiate(TemplateOfPart(part.kind), scroll->Content().GetObject());
    if (const Ref<InputField> input = made.Get<InputField>()) {
        input->SetMasked(part.kind == WebPage::Kind::Password);
        input->onSubmit.Listen(*this, [this, part](auto&) { Send(part.form, part.address); });
        _inputs.push_back({part.form, part.text, input});
        return;
    }
    const Ref<Label> label = made.GetWithin<Label>();
    label->SetRichText(false);
    label->SetText(part.text);
    const Ref<Button> button = made.Get<Button>();
    if (!button) return;
    button->onClick.Listen(*this, [this, part] {
        part.kind == WebPage::Kind::Link ? linkTapped.Raise(part.address) : Send(part.form, part.address);
    });
}

void WebPageView::Send(int form, const std::string& address) {
    std::string fields;
    for (const NamedInput& field : _inputs) {
        if (field.form != form) continue;
        if (!fields.empty()) fields += '&';
        fields += EscapeUriData(field.name) + "=" + EscapeUriData(field.input->Text());
    }
    formSent.Raise({address, fields});
}
