#pragma once

#include <string_view>

// Names the rules of a match, as the build has found them in its sources. Only games with the same ones can play one
// match together: any other two would part without a word.
extern const std::string_view MatchVersion;
