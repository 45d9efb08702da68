#include "engine/ecs/system.h"

void System::Run() {
    if (!_enabled) return Stop();
    if (!_running) {
        _running = true;
        Started();
    }
    Updated();
}

void System::Stop() {
    if (!_running) return;
    _running = false;
    Stopped();
}
