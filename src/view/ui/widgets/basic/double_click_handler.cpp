#include "view/ui/widgets/basic/double_click_handler.h"

#include <utility>

#include "engine/base/scope.h"
#include "engine/motion/tweens.h"

void DoubleClickHandler::OnPointer(PointerEvent event, const PointerData&) {
    if (event != PointerEvent::Click || _isLock) return;
    if (++_clickCount == 1) GetScope().Need<Tweens>().After(*this, DelayTime, [this] { Decide(); }).Unscaled();
}

void DoubleClickHandler::Decide() {
    if (std::exchange(_clickCount, 0) == 1) return OnClick();
    _isLock = true;
    GetScope().Need<Tweens>().After(*this, DelayTime, [this] { _isLock = false; }).Unscaled();
    OnDoubleClick();
}
