#pragma once

#include "engine/record/enumerator_json.h"
#include "engine/ui/core/element_part.h"

// Resizes its element to its content, or to the size in the element's "rect" if that is larger:
//
//     "ContentFitter": "height"
class ContentFitter : public ElementPart {
public:
    enum class Fit { None, Width, Height, Both };

    explicit ContentFitter(Fit fit = Fit::Both) : _fit(fit) {}

    bool FitsContent(Axis axis) const override {
        return _fit == Fit::Both || _fit == (axis == Axis::Horizontal ? Fit::Width : Fit::Height);
    }

    void ReadShort(JsonReader& json) { ReadEnumerator(json, _fit); }

private:
    Fit _fit;

public:
    RECORD(ContentFitter, _fit)
};
