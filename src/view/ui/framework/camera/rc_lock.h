#pragma once

// A lock that several callers can hold: it opens when the last one lets go.
class RCLock {
public:
    bool Locked() const { return _lockCount > 0; }
    int Count() const { return _lockCount; }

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
