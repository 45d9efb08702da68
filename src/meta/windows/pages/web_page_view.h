#pragma once

#include "engine/ui/controls/scroll_rect.h"
#include "engine/ui/text/input_field.h"
#include "meta/windows/pages/web_page.h"
#include "view/ui/framework/screens/eui_base_view.h"
#include "view/ui/widgets/lists/list_notice.h"

// The window in which PageReader shows a page, made of the game's own controls.
class WebPageView : public EUIBaseView {
public:
    struct Form {
        std::string address;
        std::string fields;  // "name=value&name=value", escaped.
    };

    Ref<Label> title;
    Ref<Object> ribbon;  // Around the title.
    Ref<ScrollRect> scroll;
    Ref<ListNotice> notice;

    Event<std::string> linkTapped;  // The address as written in the page.
    Event<Form> formSent;

    void ShowWaiting();
    void ShowFailure(std::function<void()> tryAgain);
    void ShowPage(const WebPage& page);

    RECORD_OF_BASE(WebPageView, EUIBaseView, title, ribbon, scroll, notice)

private:
    struct NamedInput {
        int form;
        std::string name;
        Ref<InputField> input;
    };

    void SetTitle(const std::string& text);
    void Add(const WebPage::Part& part);
    void Send(int form, const std::string& address);

    std::vector<NamedInput> _inputs;
};
