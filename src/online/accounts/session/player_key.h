#pragma once

#include <string>
#include <string_view>

class Scope;

// A key for something that belongs to the signed-in player at this server, such as a preference or a folder. While
// nobody is signed in, it is `name` itself.
std::string PlayerKey(const Scope& scope, std::string_view name);

// A key for something that all players of this server share. For the server inside the game it is `name` itself.
std::string ServerKey(const Scope& scope, std::string_view name);
