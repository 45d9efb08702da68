#pragma once

class Scope;

// Gives an app its AudioManager, with the sounds of content/sounds, and the components that play them.
void StartSound(Scope& app);
