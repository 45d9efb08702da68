#pragma once

#include <string>

#include "engine/ui/text/input_field.h"
#include "view/ui/framework/screens/eui_base_view.h"

struct MatchRecord;

// Replays a match. Its record can be pasted and copied as text, and is lost when the app closes.
class PlaybackView : public EUIBaseView {
public:
    Ref<InputField> Input;
    Ref<Label> beginning;  // The beginning of a long text, which does not fit into the field.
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
