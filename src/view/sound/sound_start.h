#pragma once

class Scope;

// Gives an app its AudioManager, and registers sound components.
void StartSound(Scope& app);
