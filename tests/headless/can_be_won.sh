#!/usr/bin/env bash
# can_be_won.sh HEADLESS SCRIPT: on one of the first lands at least, so that a small change of the rules does not fail it.
set -uo pipefail
for seed in 1 2 3 4; do
    [[ $("$1" --script "$2" --seed "$seed") == *"result: won"* ]] && exit 0
done
echo "$2 wins on none of four lands"
exit 1
