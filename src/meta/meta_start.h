#pragma once

class Scope;

// Adds the menu, the lessons and the scenes around the matches to an app that has a view.
void StartMeta(Scope& app);
