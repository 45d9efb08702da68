#!/usr/bin/env bash
# Installs what the build needs and is missing, then configures and builds one preset: tools/build.sh [PRESET [TARGET...]]
set -euo pipefail
cd "$(dirname "$0")/.."
preset=${1:-release}
shift || true

missing=()
while read -r package; do
    [[ -z $package || $package == \#* ]] && continue
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
done <packages.txt
if ((${#missing[@]})); then
    echo "Installing ${missing[*]}"
    as_root=()
    ((EUID == 0)) || as_root=(sudo)
    "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}"
fi

options=()
[[ ${CI:-} == true ]] && options+=(-DARDENTIDE_WERROR=ON)
cmake --preset "$preset" "${options[@]}" -Wno-dev >/dev/null
cmake --build --preset "$preset" ${1:+--target "$@"}
