#pragma once

#include <string>
#include <vector>

#include "engine/motion/tweens.h"
#include "engine/ui/core/event_trigger.h"
#include "engine/ui/core/image.h"
#include "engine/ui/text/label.h"
#include "sim/math/fix.h"
#include "view/ui/widgets/basic/progress_bar.h"

// The common part of the buttons of the army's bar.
class GroupBtn : public Component {
public:
    static constexpr float FillSeconds = 0.5f;
    static constexpr Fix UpdateInterval = Fix(0.2);

    // Pale red if half of the health or less is left, dark if none is left.
    static Color TintForHealth(float health);
    static Color Tinted(Color color, Color tint) { return {color.r * tint.r, color.g * tint.g, color.b * tint.b}; }
    static std::string LevelText(int level) { return "Lv." + std::to_string(level + 1); }

protected:
    // Lets the back key cancel a drag, even while the finger is still over the bar.
    void LetBackKeyCallOffDrags();
    virtual void CallOff() = 0;  // Cancels the drag and ignores the finger until it lifts.

    // Calls OnUpdate now, and then every UpdateInterval of match time.
    void StartUpdates();
    virtual void OnUpdate() = 0;

    // Shows an image on which a drag can end, in red while the finger is on it.
    void ShowExit(Image& exit, Vector2 finger);

    // Hides the image when the finger lifts. True if the finger was on the image and the player had time to see it.
    bool HidesExit(Image& exit, Vector2 finger) const;

    bool IsViewHeld() const;
    bool IsPlayBack() const;
    void FocusOnNext(const std::vector<Vector3>& places);

private:
    int _focusedIndex = 0;     // How many times FocusOnNext has moved the view.
    double _exitsShownAt = 0;  // Unscaled seconds.
};
