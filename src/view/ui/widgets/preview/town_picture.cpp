#include "view/ui/widgets/preview/town_picture.h"

#include <cmath>

#include "engine/base/scope.h"
#include "engine/model/models.h"
#include "engine/screen/renderer.h"
#include "engine/ui/core/canvas.h"

void TownPicture::FitPicture() {
    const Ref<Canvas> canvas = Canvas::RootOf(GetObject());
    const Vector2 size = RectTransform::Of(GetObject()).Size() * (canvas ? canvas->ScaleFactor() : 1);
    const int width = int(std::ceil(size.x)), height = int(std::ceil(size.y));
    auto& texture = GetObject().Get<RawImage>()->texture;
    if (width <= 0 || height <= 0 || (texture && texture->Width() == width && texture->Height() == height)) return;
    const Texture drawn(width, height);
    if (!_town) _town.emplace(GetScope().Need<Models>());
    DrawList list;
    _town->Draw(list);
    const Camera camera = {.position = position, .rotation = Quaternion::FromEuler(euler), .fieldOfView = fieldOfView};
    auto& renderer = GetScope().Need<Renderer>();
    renderer.DrawInto(drawn, list, camera, DuskTown::Light());
    texture = std::make_shared<const Texture>(renderer.PictureIn(drawn));  // A copy outlasts the machine's sleep.
}
