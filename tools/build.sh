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
[[ $(getconf LONG_BIT) == 64 ]] || refuse "The game needs a 64-bit system."
[[ -z ${SUDO_USER:-} || -O . ]] || refuse "Start this without sudo. It asks for your password if packages are missing."
# Finds other users' files. Unlike "! -uid", this skips files that another build deletes during the search.
others=(! -type l "(" -uid "-$EUID" -o -uid "+$EUID" ")")
if [[ ! -w . && ! -e build || -n $(find build "${others[@]}" ! -writable -print -quit 2>/dev/null) ]]; then
    refuse "Files here belong to another user, as after a start with sudo. Take them back with
    sudo chown -R $(id -un) ${PWD@Q}"
fi
reserved='[][<>|;:"$*?\#]'  # Each of them means something to CMake.
[[ ! $PWD =~ $reserved ]] || refuse "CMake cannot build in a folder with ${BASH_REMATCH[0]} in its name: $PWD"

# Only Debian's tools and libraries fit together, not those of conda or the like.
export PATH=/usr/bin:/bin:/usr/sbin:/sbin
unset CMAKE_PREFIX_PATH CMAKE_TOOLCHAIN_FILE PKG_CONFIG_PATH CPATH CPLUS_INCLUDE_PATH LIBRARY_PATH LD_LIBRARY_PATH
unset CXXFLAGS LDFLAGS

bash tools/install.sh packages.txt
[[ $preset != sanitize ]] || bash tools/install.sh .ci/packages.txt

# Two builds at once would write the same files.
mkdir -p build
exec {lock}>"build/$preset.lock"
if ! flock --nonblock "$lock"; then
    echo "Waiting for an earlier build in this folder"
    flock "$lock" || true  # Some file systems have no locks.
fi

# A power failure leaves broken files that Ninja takes for finished. So a build begins anew if the machine went down
# before all of it was on the disk.
running=build/$preset.running
boot=$(cat /proc/sys/kernel/random/boot_id || true)
if [[ -e $running && $(<"$running") != "$boot" ]]; then rm -rf "build/$preset"; fi
# The disk may be busy for long, so this runs in the background, without the caller's output, which may be a pipe. It
# keeps the lock, so the next build waits for it.
trap '(sync --file-system build && rm -f "$running") &>/dev/null &' EXIT
echo "$boot" >"$running"  # Fails if the disk is full. The trap then removes the empty file.

options=()
[[ ${CI:-} == true ]] && options+=(-DARDENTIDE_WERROR=ON)
cache=build/$preset/CMakeCache.txt
cached() { sed -n "s/^$1:INTERNAL=//p" "$cache"; }
# An upgrade of Debian replaces CMake and the libraries. What was built before does not fit them.
if [[ -f $cache && ! -d $(cached CMAKE_ROOT) ]]; then rm -r "build/$preset"; fi
# CMake's cache holds full paths and the presets' values. It starts anew if the checkout moved, the presets changed, or
# a tool or a library was removed, such as the compiler of the former Debian.
if [[ -f $cache ]]; then
    if [[ ! $(cached CMAKE_HOME_DIRECTORY) -ef . || CMakePresets.json -nt $cache ]] ||
        ! sed -nE 's/.+:(FILEPATH|STRING)=\//\//p' "$cache" | xargs -d '\n' ls &>/dev/null; then
        options+=(--fresh)
    fi
fi

# Compiling a file takes up to 0.9 GB. Ninja itself looks only at the number of cores.
jobs=$(awk '/^MemAvailable:/ { n = int($2 / 800000); print n ? n : 1 }' /proc/meminfo || nproc)
if ((jobs < $(nproc))); then export CMAKE_BUILD_PARALLEL_LEVEL=${CMAKE_BUILD_PARALLEL_LEVEL:-$jobs}; fi

cmake --preset "$preset" "${options[@]}" -Wno-dev >/dev/null
cmake --build --preset "$preset" ${1:+--target "$@"}
