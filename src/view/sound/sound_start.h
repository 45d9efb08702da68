#pragma once

class Scope;

// Gives an app its AudioManager, and the components that play sounds.
void StartSound(Scope& app);
