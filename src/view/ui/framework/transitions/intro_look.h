#pragma once

// What the next match's intro shows over the town. Each intro sets both back to true.
struct IntroLook {
    bool ShowCloud = true, ShowDay = true;
};
