#pragma once

#include "engine/base/scope.h"
#include "engine/object/component.h"

// Counts what changes about the player outside a match.
class AccountChanges : public Owner {
public:
    explicit AccountChanges(Scope& player);

    int Count() const { return _count; }

private:
    int _count = 0;
};

// Shows something of the player's account: at first, and in the frame after anything of it has changed.
class AccountDisplay : public Component {
protected:
    void Updated() override;

private:
    virtual void Show(Scope& player) = 0;

    const AccountChanges* _changes = nullptr;  // Another player's are another's.
    int _shown = 0;
};
