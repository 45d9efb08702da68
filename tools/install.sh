#!/usr/bin/env bash
# Installs those Debian packages of a list that are missing: tools/install.sh LIST
set -euo pipefail

missing=()
while read -r package; do
    [[ -z $package || $package == \#* ]] && continue
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
done <"$1"
((${#missing[@]})) || exit 0

as_root=()
if ((EUID != 0)); then
    if ! command -v sudo >/dev/null; then
        echo "Packages are missing. Ask root to run: apt-get install ${missing[*]}" >&2
        exit 1
    fi
    as_root=(sudo)
fi
echo "Installing ${missing[*]}"
# A machine that has just started may be installing its own updates. apt-get waits for the lock of dpkg, but not for that
# of its own lists.
until said=$("${as_root[@]}" apt-get update -qq 2>&1); do
    if [[ $said != */lists/lock* ]] || ((SECONDS > 600)); then
        echo "$said" >&2
        exit 1
    fi
    sleep 2
done
"${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends \
    -o DPkg::Lock::Timeout=600 "${missing[@]}"
