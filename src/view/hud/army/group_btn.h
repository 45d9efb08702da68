#pragma once

#include <string>
#include <vector>

#include "engine/motion/tweens.h"
#include "engine/ui/core/event_trigger.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/math/fix.h"
#include "view/ui/widgets/basic/progress_bar.h"

// What the buttons of the army's bar have in common: they show the health of their units, a tap leads to them one after
// the other, and a drag from a button may end on an image that means something else than the town.
class GroupBtn : public Component {
public:
    static constexpr float FillSeconds = 0.5f;
    static constexpr Fix UpdateInterval = Fix(0.2);

    // Pale red when half of the health is gone, dark when no soldier is left.
    static Color TintForHealth(float health);
    static Color Tinted(Color color, Color tint) { return {color.r * tint.r, color.g * tint.g, color.b * tint.b}; }
    static std::string LevelText(int level) { return "Lv." + std::to_string(level + 1); }

protected:
    // Also while the finger is still over the bar.
    void LetBackKeyCallOffDrags();
    virtual void CallOff() = 0;  // What is dragged, until the finger lifts.

    // Each interval of the match, and now.
    void StartUpdates();
    virtual void OnUpdate() = 0;

    // In red while the finger is on it.
    void ShowExit(Image& exit, Vector2 finger);

    // True when the finger was let go there. A drag so short that the player has not seen the exit meant the town.
    bool HidesExit(Image& exit, Vector2 finger) const;

    bool IsViewHeld() const;
    bool IsPlayBack() const;  // Then it leads to its units, and gives no orders.
    void FocusOnNext(const std::vector<Vector3>& places);

private:
    int _focusedIndex = 0;     // Counts the taps.
    double _exitsShownAt = 0;  // Unscaled.
};
