#!/usr/bin/env bash
# A script must win on one of four lands: can_be_won.sh HEADLESS SCRIPT. One is enough, so that small changes pass.
set -uo pipefail
for seed in 1 2 3 4; do
    [[ $("$1" --script "$2" --seed "$seed") == *"result: won"* ]] && exit 0
done
echo "$2 wins on none of four lands"
exit 1
