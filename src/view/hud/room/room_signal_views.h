#pragma once

#include <vector>

#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "view/ui/framework/animation/ui_animation.h"
#include "view/ui/framework/screens/ui_view_base.h"

// How many signals are shown at a time. Another player's game, or the server, can send any number.
inline constexpr size_t MostSignals = 10;

// The mark that a player has set, on the land or on the small map.
class SignalIcon : public Component {
public:
    Ref<Image> Icon;
    std::vector<Ref<Image>> ColoredImages;

    void Init(int signalId, int64_t playerId) const;

    RECORD(SignalIcon, Icon, ColoredImages)
};

// Says for a few seconds who has set a mark, and which.
class SignalHint : public UIViewBase {
public:
    Ref<Image> PlayerHeadIcon, PlayerHeadBg, SignalIcon, SignalIconBg;
    Ref<Label> SignalText, NameText;

    void Init(int signalId, int64_t playerId);

    RECORD_OF_BASE(SignalHint, UIViewBase, PlayerHeadIcon, PlayerHeadBg, SignalIcon, SignalIconBg, SignalText, NameText)
};
