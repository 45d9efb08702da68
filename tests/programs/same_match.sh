#!/usr/bin/env bash
# A whole match ends with the same hash in the game as without a screen: same_match.sh BIN
set -euo pipefail
bin=$(realpath "$1")
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
cd "$folder"
match=(--script "$bin/../data/scripts/match.txt" --seed 3)

# same GAME_OPTIONS HEADLESS_OPTIONS
same() {
    "$bin/game" --data player --frames pictures "${match[@]}" $1 >shown
    "$bin/headless" "${match[@]}" $2 >unseen || (($? == 1)) # A script that is cut short ends with 1.
    grep -Fx "$(grep '^hash: ' shown)" unseen || { tail -n 4 shown unseen && exit 1; }
}

same "--from 400 --seconds 401" "--ticks 4010"
[[ $(echo pictures/*) == "pictures/0400.png pictures/0401.png" ]]
same "--from 100000" ""
