#!/usr/bin/env bash
# Runs a script: one_result.sh HEADLESS SCRIPT. All that it expects must hold, and the match must end the same however it
# is run: with any number of workers and ticks in a frame, from its record, and twice from one save.
set -euo pipefail
headless=$1
script=$2
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT

# Shows the output of a run that fails.
hash() {
    "$headless" "$@" >"$folder/output" || { cat "$folder/output" >&2; return 1; }
    grep '^hash: ' "$folder/output"
}

# same HASH WHAT OPTION...: ends the test unless a run with these options has that hash.
same() {
    local other
    other=$(hash "${@:3}")
    [[ $other == "$1" ]] || { echo "$2: $other, not $1"; exit 1; }
}

first=$(hash --script "$script" --record "$folder/record" --save "$folder/save")
same "$first" "8 workers" --script "$script" --workers 8
same "$first" "20 ticks a frame" --script "$script" --ticks-per-frame 20
same "$first" "from its record" --replay "$folder/record"
resumed=$(hash --resume "$folder/save" --ticks 200)
same "$resumed" "resumed again" --resume "$folder/save" --ticks 200 --workers 2
