#pragma once

#include <string>
#include <string_view>

class Scope;

// A key for a preference or a folder of the signed-in player at this server.
// While nobody is signed in, the key is just `name`.
std::string PlayerKey(const Scope& scope, std::string_view name);

// A key for a preference or a folder that all players of this server share.
std::string ServerKey(const Scope& scope, std::string_view name);
