#include "engine/base/log.h"

int main() {
    LogInfo("Ardentide: no match to play yet.");
    return 0;
}
