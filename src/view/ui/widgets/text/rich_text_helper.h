#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/text/label.h"

// Animates the text inside the tags <wave>, <shake> and <typewrite>. Removes these tags from the label's text.
class RichTextHelper : public Component {
public:
    static constexpr std::string_view WAVE_TAG = "wave", SHAKE_TAG = "shake", TYPEWRITE_TAG = "typewrite";
    static constexpr float WAVE_FREQUENCY = 5;                                // Radians a second.
    static constexpr float WAVE_STRENGTH = 0.3f;                              // Phase shift per letter, in radians.
    static constexpr float WAVE_AMPLITUDE = 0.125f, SHAKE_AMPLITUDE = 0.04f;  // As parts of the font size.
    static constexpr double TYPEWRITE_INTERVAL = 0.06;

    // Raised when the last letter inside <typewrite> has appeared.
    Event<> TypewriteCompleted;
    void OnTypewriteComplete(const Owner& owner, Event<>::Callback handler);

    // Shows the letters that are still hidden.
    void ClearAllTypewriteTween();

    // Stops letters that bob or tremble.
    void ClearAllEffectTween();

    static bool StartWithFromIndex(std::u32string_view source, std::u32string_view prefix, int startIndex);

    RECORD(RichTextHelper, TypewriteCompleted)

private:
    // The letters inside one kind of tag, such as <wave>. IndexList has their indexes in the displayed text.
    struct MatchData {
        explicit MatchData(std::string_view name);

        std::u32string Tags[2];  // The opening one and the closing one.
        int ActiveMatchCount = 0;
        std::vector<size_t> IndexList;
    };

    void Created() override;
    void LateUpdated() override;  // Removes the tags of new texts before they are drawn.
    void Destroyed() override;

    void TakeNewText();
    void Scan(std::u32string_view parsed);
    size_t TakeTag(std::u32string_view parsed, size_t place);
    void Move(double seconds);
    void Reveal(double seconds);
    bool ShowsLastText() const { return _tmp && _tmp->Text() == _lastText; }

    Ref<Label> _tmp;
    MatchData _wave{WAVE_TAG}, _shake{SHAKE_TAG}, _typewrite{TYPEWRITE_TAG};
    std::string _lastText;
    double _textSince = 0;
    size_t _revealed = 0;
    bool _waitingTypewrite = false;
};
