#pragma once

#include <string_view>

class Object;

// Gives a screen that was just made from its template what the game would: a question, a list, a model.
// A screen whose template says all needs no sample.
void FillWithSample(std::string_view key, Object& screen);
