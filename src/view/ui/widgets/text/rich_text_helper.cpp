/*
 * Animates single letters through the poses of the label. When the label's text differs from
 * _lastText, TakeNewText notes which letters lie inside the tags, writes the text back without
 * them and restarts the typewriter. After that, each LateUpdated moves the wave and shake letters
 * and reveals the typewriter letters that are due. All of this rests on the index lists, which fit
 * only the text they were scanned from, so the public Clear methods also check for a new text
 * first.
 */
#include "view/ui/widgets/text/rich_text_helper.h"

#include <fmt/format.h>

#include <cmath>
#include <limits>
#include <utility>

#include "engine/base/scope.h"
#include "engine/text/utf8.h"
#include "engine/time/frame_clock.h"
#include "engine/ui/font/character_kinds.h"

namespace {

std::string WithoutEvery(std::string_view text, std::string_view tag) {
    std::string kept;
    for (size_t found; (found = text.find(tag)) != text.npos; text.remove_prefix(found + tag.size()))
        kept += text.substr(0, found);
    return kept += text;
}

// Returns the letter's offset, at most 1 long. It changes direction twenty times a second.
Vector2 TrembleOfLetter(size_t index, double seconds) {
    // The direction depends only on the letter and the jolt's number, so frames within one jolt
    // agree without any stored state.
    const auto thrownTo = [&](uint64_t jolt) {
        uint64_t hash = (jolt + 1) * 0x9E3779B97F4A7C15 ^ (index + 1) * 0xC2B2AE3D27D4EB4F;
        hash = (hash ^ hash >> 31) * 0xBF58476D1CE4E5B9;
        // The hash picks a place in a half turn, and jolt % 2 picks the half, so successive throws
        // point into opposite halves.
        const float angle = float(index % 7) + Pi * (float(jolt % 2) + float(hash >> 54) / 1024);
        return Vector2{std::cos(angle), std::sin(angle)};
    };
    const double jolts = seconds * 20;
    // At 0.13 seconds, jolts is 2.6, which is 60% of the way from throw 2 to throw 3.
    return Lerp(thrownTo(uint64_t(jolts)), thrownTo(uint64_t(jolts) + 1), float(jolts - std::floor(jolts)));
}

}  // namespace

RichTextHelper::MatchData::MatchData(std::string_view name)
    : Tags{DecodeUtf8(fmt::format("<{}>", name)), DecodeUtf8(fmt::format("</{}>", name))} {}

void RichTextHelper::OnTypewriteComplete(const Owner& owner, Event<>::Callback handler) {
    TypewriteCompleted.Listen(owner, std::move(handler));
}

void RichTextHelper::ClearAllTypewriteTween() {
    if (!_tmp) return;
    if (!ShowsLastText()) TakeNewText();
    // Only shows the letters. TypewriteCompleted follows in the next LateUpdated, if it is still
    // due.
    Reveal(std::numeric_limits<double>::infinity());
}

void RichTextHelper::ClearAllEffectTween() {
    if (!_tmp) return;
    if (!ShowsLastText()) TakeNewText();
    for (MatchData* effect : {&_wave, &_shake}) {
        // Emptying the list keeps Move from touching these letters again, and the zero offset puts
        // them back in their place.
        for (const size_t index : std::exchange(effect->IndexList, {})) _tmp->PoseOf(index).offset = {};
    }
}

bool RichTextHelper::StartWithFromIndex(std::u32string_view source, std::u32string_view prefix, int startIndex) {
    return startIndex >= 0 && size_t(startIndex) < source.size() &&
           source.substr(size_t(startIndex)).starts_with(prefix);
}

void RichTextHelper::Created() { _tmp = GetObject().Get<Label>(); }

void RichTextHelper::LateUpdated() {
    if (!_tmp) return;
    if (!ShowsLastText()) TakeNewText();
    const double now = GetScope().Need<FrameClock>().UnscaledTime();
    Move(now);
    Reveal(now - _textSince);
    // The flag is cleared only once all letters are shown, so the event comes once and not in
    // every later frame.
    if (_revealed == _typewrite.IndexList.size() && std::exchange(_waitingTypewrite, false)) TypewriteCompleted.Raise();
}

void RichTextHelper::Destroyed() {
    // With a changed text, the two calls below would scan and rewrite it while the component is
    // being destroyed.
    if (!ShowsLastText()) return;
    ClearAllTypewriteTween();
    ClearAllEffectTween();
}

void RichTextHelper::TakeNewText() {
    // Scans before Rewrite, while the tags are still among the parsed characters.
    Scan(_tmp->Parsed().characters);
    _lastText = _tmp->Text();
    for (const MatchData* effect : {&_wave, &_shake, &_typewrite}) {
        for (const std::u32string& tag : effect->Tags) _lastText = WithoutEvery(_lastText, EncodeUtf8(tag));
    }
    _tmp->Rewrite(_lastText);

    // The indexes come from the earlier parse, so those beyond the end of the new one are dropped
    // before PoseOf gets them.
    const size_t count = _tmp->Parsed().characters.size();
    for (MatchData* effect : {&_wave, &_shake, &_typewrite})
        std::erase_if(effect->IndexList, [&](size_t index) { return index >= count; });
    for (const size_t index : _typewrite.IndexList) _tmp->PoseOf(index).scale = 0;
    _textSince = GetScope().Need<FrameClock>().UnscaledTime();
    _revealed = 0;
    // A completion still due from the previous text is kept, even if the new text has no
    // typewriter letters.
    _waitingTypewrite |= !_typewrite.IndexList.empty();
}

void RichTextHelper::Scan(std::u32string_view parsed) {
    for (MatchData* effect : {&_wave, &_shake, &_typewrite}) {
        effect->ActiveMatchCount = 0;
        effect->IndexList.clear();
    }
    // place counts the tags and index does not. In "A<wave>BC</wave>D" the wave gets the indexes 1
    // and 2. White space uses up an index but is not listed, so the typewriter spends no time on
    // it.
    for (size_t place = 0, index = 0; place < parsed.size();) {
        if (const size_t length = TakeTag(parsed, place)) {
            place += length;
            continue;
        }
        for (MatchData* effect : {&_wave, &_shake, &_typewrite}) {
            if (effect->ActiveMatchCount > 0 && !IsWhiteSpace(parsed[place])) effect->IndexList.push_back(index);
        }
        ++place, ++index;
    }
}

// The length of the tag at that place, or 0 without one.
size_t RichTextHelper::TakeTag(std::u32string_view parsed, size_t place) {
    for (MatchData* effect : {&_wave, &_shake, &_typewrite}) {
        for (const bool closes : {false, true}) {
            if (!StartWithFromIndex(parsed, effect->Tags[closes], int(place))) continue;
            // A count instead of a flag, so that an inner closing tag does not end an outer tag of
            // the same kind.
            effect->ActiveMatchCount += closes ? -1 : 1;
            return effect->Tags[closes].size();
        }
    }
    return 0;
}

void RichTextHelper::Move(double seconds) {
    Label& label = *_tmp;
    const float size = label.FontSize();
    // The tremble is added below, so without this reset it would pile up from frame to frame.
    // Letters with both effects get the sum of the two.
    for (const size_t index : _shake.IndexList) label.PoseOf(index).offset = {};
    for (const size_t index : _wave.IndexList) {
        const double phase = seconds * WAVE_FREQUENCY + double(index) * WAVE_STRENGTH;
        label.PoseOf(index).offset = {0, WAVE_AMPLITUDE * size * float(std::sin(phase))};
    }
    for (const size_t index : _shake.IndexList)
        label.PoseOf(index).offset += TrembleOfLetter(index, seconds) * (SHAKE_AMPLITUDE * size);
}

void RichTextHelper::Reveal(double seconds) {
    const std::vector<size_t>& hidden = _typewrite.IndexList;
    // The first letter appears after one interval. After 0.2 seconds, 3 letters are visible, as
    // the fourth needs 0.24.
    for (; _revealed < hidden.size() && double(_revealed + 1) * TYPEWRITE_INTERVAL <= seconds; ++_revealed)
        _tmp->PoseOf(hidden[_revealed]).scale = 1;
}
