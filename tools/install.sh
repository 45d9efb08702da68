#!/usr/bin/env bash
# Installs those Debian packages of a list that are missing: tools/install.sh LIST
# In a line `a | b`, a is the package of Debian 12, and b that of later ones.
set -euo pipefail

# Taking a single program from Debian 13 can change /etc/debian_version, but not apt.
is_debian_12() { [[ $(apt-get --version) == "apt 2."* ]]; }
is_installed() { [[ $(dpkg-query -W -f='${Status}' "$1" 2>/dev/null) == *"ok installed" ]]; }

missing=()
while read -r package _ later; do
    [[ -z $package || $package == \#* ]] && continue
    if [[ -n $later ]] && ! is_debian_12; then package=$later; fi
    is_installed "$package" || missing+=("$package")
done <"$1"
((${#missing[@]})) || exit 0

echo "Installing ${missing[*]}"
as_root=()
if ((EUID != 0)); then
    as_root=(sudo)
    # Debian gives its first user no right to sudo if root has a password.
    if ! sudo true; then
        script=$(realpath "$0") list=$(realpath "$1")
        echo "Packages are missing. Ask root to run: bash ${script@Q} ${list@Q}" >&2
        exit 1
    fi
fi
# A machine that has just started may be installing its own updates. apt-get waits for the lock of dpkg, but not for that
# of its own lists.
until said=$("${as_root[@]}" apt-get update -qq 2>&1) || [[ $said != */lists/lock* ]] || ((SECONDS > 600)); do
    sleep 2
done
[[ -z $said ]] || echo "$said" >&2  # Other sources may have the packages. Often only the installation's DVD is missing.
# If a library is from Debian's backports, such as Mesa for a new graphics card, its headers must be from there, too.
preferences=$(mktemp)
trap 'rm "$preferences"' EXIT
{
    dpkg-query -W -f='${source:Package} ${Version}\n' 'lib*' | sed -n 's/ .*~bpo.*//p' | sort -u |
        xargs -r printf 'Package: src:%s\nPin: release n=*-backports\nPin-Priority: 990\n\n'
    # libfluidsynth-dev accepts the headers of JACK 1 and 2. Those of JACK 1 would remove JACK 2, which desktops use.
    is_installed libjack0 || printf 'Package: libjack-dev\nPin: version *\nPin-Priority: -1\n\n'
    cat /etc/apt/preferences 2>/dev/null || true
} >"$preferences"
install=(apt-get install --no-install-recommends -o DPkg::Lock::Timeout=600 -o Dir::Etc::Preferences="$preferences")
# From Debian 13 on, libfluidsynth-dev brings a synthesizer that starts at each login and keeps the sound card awake.
is_installed fluidsynth ||
    install+=(-o DPkg::Post-Invoke::="systemctl --global disable fluidsynth >/dev/null 2>&1 || true")
install+=("${missing[@]}")
removed=$("${install[@]}" --simulate 2>/dev/null | sed -nE 's/^(Remv|Purg) //p' || true)
if [[ -z $removed ]]; then
    install+=(--no-remove)
else
    printf 'This would remove packages that you have:\n%s\n' "$removed"
    [[ -t 0 ]] && read -rp "Remove them? [y/N] " answer && [[ $answer == [yY]* ]] || exit 1
fi
"${as_root[@]}" env DEBIAN_FRONTEND=noninteractive "${install[@]}" -y
