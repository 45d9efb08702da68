#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "server/calls/server_call.h"

// The address by which a page tells the game something: ScriptMessage("close").
std::string ScriptMessage(std::string_view pathAndQuery);

// A page of the few things that the game's page reader shows. Every text is escaped.
class HtmlPage {
public:
    struct Input {
        std::string name, label;
        bool isPassword = false;
    };

    HtmlPage(const ServerCall& call, std::string_view title);

    HtmlPage& Paragraph(std::string_view text);
    HtmlPage& Link(std::string_view text, std::string_view address);
    HtmlPage& CloseLink();
    HtmlPage& Form(std::string_view address, const std::vector<Input>& inputs, std::string_view button);
    HtmlPage& GoOnTo(std::string_view address, int afterSeconds = 0);

    HttpAnswer Answer(int status = 200) const;

private:
    const ServerCall& _call;
    std::string _head, _body;
};
