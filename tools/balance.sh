#!/usr/bin/env bash
# Plays the scripts on many lands and prints the trials of docs/balance.md: tools/balance.sh [SEEDS [PROCESSES]]
set -euo pipefail
cd "$(dirname "$0")/.."
seeds=${1:-50}
processes=${2:-$(nproc)}
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT

# row SCRIPT OPTION...: a lost match may well fail its script, so only the output counts.
row() {
    seq "$seeds" | xargs -P "$processes" -I SEED sh -c '"$@" >"$0" 2>&1 || true' "$folder/SEED" \
        build/release/bin/headless --seed SEED --script "content/scripts/$1" "${@:2}"
    awk -v name="$*" -v matches="$seeds" '
        FNR == 1 { ruins = 0 }
        /^wave / { ruins += $12; second = $14; if ($6 + $9 + $12 > 0) wave = $2 + 0 }
        /^result: / { ++results[$2]; harmed += ruins > 0; minutes += second / 60
                      if (wave > latest) latest = wave
                      if (second > longest) longest = second }
        END { printf "| `%s` | %d | %d | %d | %d | %d | %.1f | %.1f |\n", name, results["won"], results["lost"],
                     matches - results["won"] - results["lost"], harmed, latest, minutes / matches,
                     longest / 60 }' "$folder"/*
}

echo "| script and options | won | lost | no end | buildings lost in | latest wave fought | mean minutes | most |"
echo "|---|---|---|---|---|---|---|---|"
row idle.txt
row match.txt
row match.txt --level 2 --cards 1
row match.txt --difficulty 1 --map 1 --cards 1
row match.txt --difficulty 2 --map 2 --cards 3
row match.txt --difficulty 3 --map 5 --cards 5
row match.txt --difficulty 3 --map 5
row endless.txt
