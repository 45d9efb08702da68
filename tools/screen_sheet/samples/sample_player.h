#pragma once

#include "engine/base/scope.h"

// Players for pictures. What belongs to an account is made in the app's scope, where screens look when nobody is signed
// in; no server is asked.
enum class SamplePlayer { None, New, Rich };

void SignInSample(Scope& app, SamplePlayer player);
