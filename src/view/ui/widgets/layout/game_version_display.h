#pragma once

#include <string>

#include "engine/object/component.h"
#include "engine/record/record.h"

class Label;

// Shows the version, and the player's id while he is signed in. Its object outlives the scene.
class GameVersionDisplay : public Component {
public:
    Ref<Label> VersionText;

    std::string GetVersion() const;

    RECORD(GameVersionDisplay, VersionText)

private:
    void Created() override;
    void Refresh();
};
