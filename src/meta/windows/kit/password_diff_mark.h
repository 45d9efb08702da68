#pragma once

#include "engine/object/object.h"
#include "engine/record/record.h"

// Shows its mark for a moment when the two typed passwords differ.
class PasswordDiffMark : public Component {
public:
    Ref<Object> mark;
    RECORD(PasswordDiffMark, mark)

private:
    void Created() override;
};
