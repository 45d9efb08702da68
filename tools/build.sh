#!/usr/bin/env bash
# Installs what the build needs and is missing, then configures and builds one preset: tools/build.sh [PRESET [TARGET...]]
set -euo pipefail
cd "$(dirname "$(realpath "$0")")/.."
preset=${1:-release}
shift || true

refuse() {
    echo "$1" >&2
    exit 1
}
[[ -z ${SUDO_USER:-} || -O . ]] || refuse "Start this without sudo. It asks for your password if packages are missing."
if [[ ! -w . && ! -e build || -n $(find build ! -writable ! -type l -print -quit 2>/dev/null) ]]; then
    refuse "Files here belong to another user, as after a start with sudo. Take them back with
    sudo chown -R $(id -un) ${PWD@Q}"
fi
reserved='[][<>|;:"$*?\#]'  # Each of them means something to CMake.
[[ ! $PWD =~ $reserved ]] || refuse "CMake cannot build in a folder with ${BASH_REMATCH[0]} in its name: $PWD"

# Only Debian's tools and libraries fit together, not those of conda or the like.
export PATH=/usr/bin:/bin:/usr/sbin:/sbin
unset CMAKE_PREFIX_PATH PKG_CONFIG_PATH CPATH LIBRARY_PATH LD_LIBRARY_PATH CXXFLAGS LDFLAGS

bash tools/install.sh packages.txt
[[ $preset != sanitize ]] || bash tools/install.sh .ci/packages.txt

options=()
[[ ${CI:-} == true ]] && options+=(-DARDENTIDE_WERROR=ON)
cache=build/$preset/CMakeCache.txt
cached() { sed -n "s/^$1:INTERNAL=//p" "$cache"; }
# An upgrade of Debian replaces CMake and the libraries. What was built before does not fit them.
if [[ -f $cache && ! -d $(cached CMAKE_ROOT) ]]; then rm -r "build/$preset"; fi
# CMake's cache holds full paths and the presets' values. It starts anew if the checkout moved or the presets changed.
if [[ -f $cache ]]; then
    if [[ ! $(cached CMAKE_HOME_DIRECTORY) -ef . || CMakePresets.json -nt $cache ]]; then options+=(--fresh); fi
fi
cmake --preset "$preset" "${options[@]}" -Wno-dev >/dev/null
cmake --build --preset "$preset" ${1:+--target "$@"}
