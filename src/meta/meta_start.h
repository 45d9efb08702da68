#pragma once

class Scope;

// Gives an app that has a view its ways: the menu, and the scenes between it and the matches.
void StartMeta(Scope& app);
