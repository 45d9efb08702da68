#pragma once

#include <string>

class Scope;

// Opens a linked page. If the page is on another server, the player must confirm first.
void OpenLinkedPage(Scope& scope, const std::string& address);
