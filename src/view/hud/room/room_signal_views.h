#pragma once

#include <vector>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"
#include "view/ui/framework/screens/ui_view_base.h"

// The most signals that are shown at a time. Further ones are ignored.
inline constexpr size_t MostSignals = 10;

// Marks the place of a player's signal on the land or on the small map.
class SignalIcon : public Component {
public:
    Ref<Image> Icon;
    std::vector<Ref<Image>> ColoredImages;

    void Init(int signalId, int64_t playerId) const;

    RECORD(SignalIcon, Icon, ColoredImages)
};

// Shows the name of a signal and its sender for a few seconds.
class SignalHint : public UIViewBase {
public:
    Ref<Image> PlayerHeadIcon, PlayerHeadBg, SignalIcon, SignalIconBg;
    Ref<Label> SignalText, NameText;

    void Init(int signalId, int64_t playerId);

    RECORD_OF_BASE(SignalHint, UIViewBase, PlayerHeadIcon, PlayerHeadBg, SignalIcon, SignalIconBg, SignalText, NameText)
};
