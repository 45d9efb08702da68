#!/usr/bin/env bash
# Runs a script: one_result.sh HEADLESS SCRIPT. All that it expects must hold, and the match must end the same however it
# is run: with any number of workers and ticks in a frame, from its record, and twice from one save.
set -euo pipefail
headless=$1
script=$2
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT

hash() { "$headless" "$@" | tee "$folder/output" | sed -n 's/^hash: //p'; }
same() {
    local first=$1 second=$2
    [[ $first == "$second" ]] || { echo "$3: $second, not $first"; exit 1; }
}

first=$(hash --script "$script" --record "$folder/record" --save "$folder/save") || { cat "$folder/output"; exit 1; }
same "$first" "$(hash --script "$script" --workers 8)" "8 workers"
same "$first" "$(hash --script "$script" --ticks-per-frame 20)" "20 ticks a frame"
same "$first" "$(hash --replay "$folder/record")" "from its record"
resumed=$(hash --resume "$folder/save" --ticks 200)
same "$resumed" "$(hash --resume "$folder/save" --ticks 200 --workers 2)" "resumed again"
