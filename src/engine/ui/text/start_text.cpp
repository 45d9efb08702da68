#include "engine/ui/text/start_text.h"

#include "engine/ui/text/input_field.h"

void StartText(Scope& app) {
    app.Make<Fonts>();
    app.Make<GlyphCache>(app.Need<Atlas>());
    app.Make<TextKeys>();
    app.Make<TypingFocus>();
}
