#include "engine/ui/paint/start_paint.h"

#include "engine/files/files.h"
#include "engine/files/folders.h"
#include "engine/ui/paint/painter.h"
#include "engine/ui/paint/sprites.h"
#include "engine/ui/paint/theme.h"

void StartPaint(Scope& app) {
    const std::filesystem::path data = app.Need<Folders>().readOnly;
    app.Make<Theme>(ReadFile(data / "Theme.json").value_or("{}"));
    app.Make<Sprites>(data);
    app.Make<Painter>(app.Make<Atlas>());
}
