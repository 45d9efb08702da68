#!/usr/bin/env bash
# A developer's tool must not change the match, or save it: tools.sh BIN
set -euo pipefail
bin=$(realpath "$1")
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
cd "$folder"

"$bin/game" --tool weather --data player --frames pictures --seed 3 --seconds 20 >shown
"$bin/headless" --script "$bin/../data/scripts/town.txt" --seed 3 --ticks 200 >unseen 2>&1 || (($? == 1))
grep -Fx "$(grep '^hash: ' shown)" unseen || { tail -n 4 shown unseen && exit 1; }

# The tool leaves no saved town, no account, and no result that waits for a server.
if find player | grep -Ei 'save|server|session'; then exit 1; fi
