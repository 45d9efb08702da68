#!/usr/bin/env bash
# Starts every program from another folder, with right and wrong options: manners.sh BIN
set -euo pipefail
bin=$(realpath "$1")
data=$bin/../data
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
cd "$folder"

# expect EXIT_CODE TEXT COMMAND...
expect() {
    local code=0
    "${@:3}" >output 2>&1 || code=$?
    ((code == $1)) && grep -qF -- "$2" output && return
    cat output
    echo "${*:3}: expected the exit code $1 and \"$2\", got $code"
    exit 1
}

for program in game server headless draw_land model_sheet pack pack_platform pack_sounds screen_sheet try_content; do
    expect 0 "$program: " "$bin/$program" --help
    expect 2 "unknown option --sed" "$bin/$program" --sed 3
done

expect 2 "--port needs" "$bin/server" --port 70000
expect 2 "cannot listen on 203.0.113.1" "$bin/server" --data kept --listen 203.0.113.1
expect 0 "hash: " "$bin/headless" --ticks 10
expect 2 "--workers needs" "$bin/headless" --workers 100000
expect 2 "--seed needs" "$bin/headless" --seed 0
expect 2 "--seconds needs" "$bin/game" --frames pictures --seconds 300000000
expect 2 "--from needs" "$bin/game" --frames pictures --from 20 --seconds 10
expect 2 "there is no tool hammer, but: " "$bin/game" --frames pictures --tool hammer
expect 2 "needs https" "$bin/game" --server http://example.org
expect 2 "--pin needs --server" "$bin/game" --pin 00
expect 2 "--generator needs" "$bin/draw_land" land.png --generator 99
"$bin/draw_land" land.png --scale 1
[[ -s land.png ]]

head -c 1000 "$data/Models.bin" >damaged.bin
expect 2 "cannot read the models in damaged.bin" "$bin/model_sheet" damaged.bin sheet.png
expect 2 "begins with hous_" "$bin/model_sheet" "$data/Models.bin" sheet.png hous_
expect 0 "house_0: " "$bin/model_sheet" "$data/Models.bin" sheet.png house_0

# A copy of the game reads the data beside it, which has a broken shader.
# Some machines run no programs from their folder for temporary files.
copy=$(mktemp -d "$bin/../copy.XXXXXX")
trap 'rm -r "$folder" "$copy"' EXIT
mkdir "$copy/bin"
cp "$bin/game" "$copy/bin"
cp -r "$data" "$copy/data"
echo nonsense >>"$copy/data/shaders/finish.glsl"
expect 1 "finish.glsl" "$copy/bin/game" --frames pictures --seconds 1 --seed 3
