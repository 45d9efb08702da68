#include "meta/windows/kit/ui_trick.h"

void UITrick::Created() {
    if (!button) button = GetObject().Get<Button>();
    if (!SpriteImage) SpriteImage = button->GetObject().Get<Image>();
    button->onClick.Listen(*this, [this] { SetMyState(_state == State::Clicked ? State::Unclick : State::Clicked); });
    SetMyState(State::Unclick);
}

void UITrick::SetMyState(State state) {
    _state = state;
    const bool clicked = state == State::Clicked;
    for (const Ref<InputField>& field : ClearOrCipherInputField) field->SetMasked(!clicked);
    SpriteImage->SetSprite(clicked ? ClickSprite : UnClickSprite);
    if (ShowOrHideGa) ShowOrHideGa->SetActive(clicked);
}
