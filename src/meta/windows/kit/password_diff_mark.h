#pragma once

#include "engine/object/object.h"
#include "engine/record/record.h"

// Marks one of two fields whose passwords differ, for a moment.
class PasswordDiffMark : public Component {
public:
    Ref<Object> mark;
    RECORD(PasswordDiffMark, mark)

private:
    void Created() override;
};
