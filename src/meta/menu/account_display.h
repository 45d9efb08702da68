#pragma once

#include "engine/base/scope.h"
#include "engine/object/component.h"

// Counts the events after which an AccountDisplay updates.
class AccountChanges : public Owner {
public:
    explicit AccountChanges(Scope& player);

    int Count() const { return _count; }

private:
    int _count = 0;
};

// Calls Show at the start, when another account signs in, and after each event that AccountChanges counts.
class AccountDisplay : public Component {
protected:
    void Updated() override;

private:
    virtual void Show(Scope& player) = 0;

    const AccountChanges* _changes = nullptr;  // Identifies the account shown last. Never dereference it.
    int _shown = 0;
};
