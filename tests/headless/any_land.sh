#!/usr/bin/env bash
# Runs scripts on many lands: any_land.sh HEADLESS SEEDS SCRIPT... Their expectations must hold on each land.
set -euo pipefail
headless=$1
seeds=$2
for script in "${@:3}"; do
    for ((seed = 1; seed <= seeds; ++seed)); do
        output=$("$headless" --script "$script" --seed "$seed") || { echo "$output"; echo "$script, seed $seed"; exit 1; }
    done
done
