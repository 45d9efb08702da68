#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "server/calls/server_call.h"

// A link that sends the game a message, such as ScriptMessage("close").
std::string ScriptMessage(std::string_view pathAndQuery);

// Builds a web page from the few elements that the game's page reader can show. Escapes every text.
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
