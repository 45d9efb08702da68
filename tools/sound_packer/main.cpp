#include "engine/program/program.h"
#include "sound_packer/pack_sounds.h"

namespace {

constexpr std::string_view Usage = R"(pack_sounds: renders the recipes of effects and the scores of music for the game
  SOUNDS  the folder content/sounds
  FONT    a General MIDI sound font
  DATA    the folder of the packed data)";

int Run(const Options& options) {
    PackSounds(options.Text("SOUNDS"), options.Text("FONT"), options.Text("DATA"));
    return 0;
}

}  // namespace

int main(int count, char** arguments) { return RunProgram(Usage, count, arguments, Run); }
