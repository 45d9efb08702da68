#pragma once

#include "engine/object/object.h"
#include "engine/record/record.h"

class AutoDestroy : public Component {
public:
    float Time = 0;  // In seconds of scaled time.
    RECORD(AutoDestroy, Time)

private:
    void Created() override { GetObject().Destroy(Time); }
};
