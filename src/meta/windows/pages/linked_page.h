#pragma once

#include <string>

class Scope;

// Opens a page that is linked in a letter, the news or the server's help. If the link leads to another server, the
// player sees its name and is asked first.
void OpenLinkedPage(Scope& scope, const std::string& address);
