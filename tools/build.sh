#!/usr/bin/env bash
# Installs what the build needs and is missing, then configures and builds one preset: tools/build.sh [PRESET [TARGET...]]
set -euo pipefail
cd "$(dirname "$0")/.."
preset=${1:-release}
shift || true

tools/install.sh packages.txt
[[ $preset != sanitize ]] || tools/install.sh .ci/packages.txt

options=()
[[ ${CI:-} == true ]] && options+=(-DARDENTIDE_WERROR=ON)
# CMake's cache holds full paths and the presets' values. It starts anew if the checkout moved or the presets changed.
cache=build/$preset/CMakeCache.txt
if [[ -f $cache ]]; then
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache")
    if [[ ! $home -ef . || CMakePresets.json -nt $cache ]]; then options+=(--fresh); fi
fi
cmake --preset "$preset" "${options[@]}" -Wno-dev >/dev/null
cmake --build --preset "$preset" ${1:+--target "$@"}
