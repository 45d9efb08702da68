#pragma once

// A lock that several may hold: it opens when the last one lets go.
class RCLock {
public:
    bool Locked() const { return _lockCount > 0; }
    int Count() const { return _lockCount; }

    // True takes it once, false lets go once. Letting go of an open lock changes nothing.
    void SetLocked(bool locked) {
        if (locked) {
            ++_lockCount;
        } else if (Locked()) {
            --_lockCount;
        }
    }

private:
    int _lockCount = 0;
};
