#!/usr/bin/env bash
# Installs what the build needs and is missing, then configures and builds one preset: tools/build.sh [PRESET [TARGET...]]
set -euo pipefail
cd "$(dirname "$0")/.."
preset=${1:-release}
shift || true

tools/install.sh packages.txt

options=()
[[ ${CI:-} == true ]] && options+=(-DARDENTIDE_WERROR=ON)
# CMake's cache holds full paths: after the checkout was moved or copied it has to start anew.
cache=build/$preset/CMakeCache.txt
if [[ -f $cache && ! $(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache") -ef . ]]; then options+=(--fresh); fi
cmake --preset "$preset" "${options[@]}" -Wno-dev >/dev/null
cmake --build --preset "$preset" ${1:+--target "$@"}
