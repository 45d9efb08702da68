#pragma once

#include <string>
#include <string_view>

class Scope;

// Names what belongs to the signed-in player at this server, wherever all who play on the device keep their things
// side by side: a preference, a folder. The player's number alone is not enough, for every server counts from 1.
// While nobody is signed in it is `name` itself.
std::string PlayerKey(const Scope& scope, std::string_view name);

// Names what belongs to this server, whoever plays there. For the server inside the game it is `name` itself.
std::string ServerKey(const Scope& scope, std::string_view name);
