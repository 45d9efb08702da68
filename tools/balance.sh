#!/usr/bin/env bash
# Plays on many lands, and prints a table for docs/balance.md. Each row takes some minutes of a processor.
#   tools/balance.sh [SEEDS [PROCESSES]]          the trials: whether a scripted player wins
#   tools/balance.sh units [SEEDS [PROCESSES]]    what each group of soldiers and each tower adds to the same small army
#   tools/balance.sh players [SEEDS [PROCESSES]]  how often a careless player, match.txt and a clever player win
#   tools/balance.sh stores [SEEDS [PROCESSES]]   how often the stores of these players are full in the second town
set -euo pipefail
export LC_ALL=C  # In many countries awk would write 12,5 instead of 12.5.
cd "$(dirname "$(realpath "$0")")/.."
table=trials
if [[ ${1:-} == units || ${1:-} == players || ${1:-} == stores ]]; then
    table=$1
    shift
fi
seeds=${1:-50}
processes=${2:-$(nproc)}
folder=$(mktemp -d)
scripts=content/scripts
trap 'rm -r "$folder"' EXIT

# play SCRIPT OPTION...: once on each land. A lost match may well fail its script, so only the output counts.
play() {
    seq "$seeds" | xargs -P "$processes" -I SEED sh -c '"$@" >"$0" 2>&1 || true' "$folder/SEED" \
        build/release/bin/headless --seed SEED --script "$@"
}

# trial SCRIPT OPTION...
trial() {
    play "$scripts/$1" "${@:2}"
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

# stores SCRIPT OPTION...: the share of the days, from the fortieth on, at which each store is full.
stores() {
    play "$scripts/$1" "${@:2}"
    awk -v name="$*" '
        /^day / && $2 >= 40 { ++days
                              for (field = 5; field <= 17; field += 3) {
                                  split($(field + 1), store, "/")
                                  full[$field] += store[1] >= store[2]
                              } }
        END { printf "| `%s` | %.0f %% | %.0f %% | %.0f %% | %.0f %% | %.0f %% |\n", name, 100 * full["food"] / days,
                     100 * full["wood"] / days, 100 * full["stone"] / days, 100 * full["iron"] / days,
                     100 * full["ink"] / days }' "$folder"/*
}

# unit KEY: fights beside archers, gatekeepers and an arrow tower, and is promoted twice. If KEY is one of these three,
# another unit takes its place. They guard the hall for eighteen minutes.
unit() {
    local army=() tick=80 pair member script=$folder.txt
    for pair in heron_archer:reaper gatekeeper:reaper arrow_tower:catapult; do
        member=${pair%:*}
        [[ $member != "$1" ]] || member=${pair#*:}
        army+=("$member")
    done
    {
        printf '0 start\n71 build logging_camp_0\n72 build logging_camp_0\n73 build farmland_0\n74 build house_0\n'
        for member in "${army[@]}" "$1"; do
            if grep -q "\"$member\"" content/tables/defence_tower_config.json; then
                echo "$((tick += 5)) unlock $member"
            else
                echo "$((tick += 5)) train $member"
            fi
        done
        printf '1009 every 20 fortify 7\n1010 every 40 rally 7\n2400 promote %s\n' "$1"
        printf '3000 promote %s\n' "${army[@]}"
        printf '4200 promote %s\n' "$1"
    } >"$script"
    play "$script" --difficulty 1 --level 2 --ticks 11000
    rm "$script"
    awk -v name="$1" -v matches="$seeds" '/^wave / { kills += $6 }
        END { printf "| `%s` | %d |\n", name, kills / matches }' "$folder"/*
}

# Writes match.txt and two variants. The careless player takes the first choice, and never improves, explores, builds a
# wall or moves soldiers. The clever one prefers certain units, and bargains.
write_players() {
    sed -E '/every .* (rally|barricade|explore|improve) /d; s/every 40 /every 160 /; s/every 20 recruit/every 100 recruit/
            /every .* explore$/d; s/ choose .*/ choose/; s/fortify 7/fortify 4/' content/scripts/match.txt >"$1/careless.txt"
    sed -E '/recruit$/a 606 every 40 if stock wood > 300 if stock food > 250 bargain
            s/recruit$/& oak_warden kettle_thrower catapult arrow_tower heron_archer gatekeeper storm_bell trebuchet_0/
            ' content/scripts/match.txt >"$1/clever.txt"
    cp content/scripts/match.txt "$1"
}

if [[ $table == units ]]; then
    echo "| unit | enemies killed |"
    echo "|---|---|"
    sed -nE 's/.*"(soldier_key_prefix|building_key)": "([a-z_0-9]+)".*/\2/p' \
        content/tables/{soldier_group,defence_tower}_config.json | while read -r key; do unit "$key"; done
    exit
fi
if [[ $table == players || $table == stores ]]; then
    scripts=$(mktemp -d)
    trap 'rm -r "$folder" "$scripts"' EXIT
    write_players "$scripts"
fi
if [[ $table == stores ]]; then
    echo "| full, of the days of | food | wood | stone | iron | ink |"
    echo "|---|---|---|---|---|---|"
    for player in careless match clever; do stores "$player.txt" --level 1; done
    exit
fi
echo "| script and options | won | lost | no end | buildings lost in | latest wave fought | mean minutes | most |"
echo "|---|---|---|---|---|---|---|---|"
if [[ $table == players ]]; then
    for town in "" "--level 1" "--difficulty 1 --cards 1"; do
        for player in careless match clever; do trial "$player.txt" $town; done
    done
    exit
fi
trial idle.txt
trial match.txt
trial match.txt --level 1
trial match.txt --level 2 --cards 1
trial match.txt --difficulty 1 --map 1 --cards 1
trial match.txt --difficulty 2 --map 2 --cards 3
trial match.txt --difficulty 3 --map 5 --cards 4
trial match.txt --difficulty 3 --map 5
trial endless.txt
