#pragma once

class Object;

// Adds the lesson or the hints of the match's map, if it has any. A replay shows none.
void AddGuide(Object& root);
