#pragma once

class Object;

// Gives a match scene the guide that its map names, if it names one: a lesson, or hints for newcomers.
void AddGuide(Object& root);
