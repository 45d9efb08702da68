#pragma once

#include <string>

class Scope;

// Opens a linked page. Asks the player first if the page is on another server.
void OpenLinkedPage(Scope& scope, const std::string& address);
