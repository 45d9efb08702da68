#pragma once

#include <string>

class Scope;

// Opens the page to which a letter, the news or the server's help leads. The words of a link do not tell where that is,
// so the player is asked before it takes him to another server, in the browser.
void OpenLinkedPage(Scope& scope, const std::string& address);
