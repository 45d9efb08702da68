#pragma once

#include <string>

#include "engine/ui/text/input_field.h"
#include "view/ui/framework/screens/eui_base_view.h"

struct MatchRecord;

// Plays a match again, and takes and gives its record as text, which players send to each other. It is kept until the
// player clears it or the game ends, and no other way into a match leads to it.
class PlaybackView : public EUIBaseView {
public:
    Ref<InputField> Input;
    Ref<Label> beginning;  // Of a long text, which the field does not hold.
    Ref<Label> recordText;
    Ref<Object> clear, copy;  // Hidden while there is no record.

    void OnSetPlayBack();
    void OnPlayBack();
    void OnClear();
    void OnCopy();

    RECORD_OF_BASE(PlaybackView, EUIBaseView, Input, beginning, recordText, clear, copy)
    HANDLERS(PlaybackView, OnClear, OnCopy, OnPlayBack, OnSetPlayBack)

private:
    void OnAwake() override;

    void TakePasted(const std::string& text);
    bool CanPlay(const std::string& rules) const;
    void ShowRecord();
    void Forget();
    std::string Describe(const MatchRecord& record) const;

    std::string _pasted;
};
