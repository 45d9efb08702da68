#pragma once

class Object;

// Adds ambient occlusion, outlines and heat haze to a match's camera. The settings can turn off the first two.
void AddMatchPasses(Object& camera);
