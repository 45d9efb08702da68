#pragma once

#include "engine/base/scope.h"

// Turns the rich sample player into the veteran.
void SpendAYear(Scope& app);
