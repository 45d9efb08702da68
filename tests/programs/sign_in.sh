#!/usr/bin/env bash
# The game signs in, at its own server and over TLS at another: sign_in.sh BIN
set -euo pipefail
bin=$(realpath "$1")
folder=$(mktemp -d)
cd "$folder"
"$bin/server" --data friends --listen 0.0.0.0 --port 0 >served &
server=$!
trap 'kill $server 2>/dev/null || true; wait; rm -r "$folder"' EXIT

fail() {
    cat output
    echo "$1"
    exit 1
}

# play EXIT_CODE TEXT OPTIONS...
play() {
    local code=0
    "$bin/game" --frames pictures --seconds 1 --seed 3 "${@:3}" >output 2>&1 || code=$?
    ((code == $1)) && grep -qF -- "$2" output || fail "game ${*:3}: expected the exit code $1 and \"$2\", got $code"
}

until grep -q outbox served; do kill -0 $server; sleep 0.05; done
url=https://127.0.0.1:$(grep -oP 'listening on .*:\K\d+' served)
pin=$(grep -oP -- '--pin \K\w+' served)

play 0 "login success, type: Guest" --data ann --verbose
play 0 "Not signed in: the server's certificate" --data bob --server "$url" --pin "$(printf %040d 0)"
play 0 "Signed in as player" --data bob --server "$url" --pin "$pin" --distribution scripted
grep -q "login success" output && fail "the services' log is printed unasked"
play 0 "Signed in as player" --data ann --server "$url" --pin "$pin" --verbose
grep -q Unauthorized output && fail "the token of one server has gone to another"
play 0 "Signed in as player 1" --data ann --verbose
grep -q "login success" output && fail "the session of the first start was not renewed"

exec {held}<"$(echo ann/OffScreen/servers/https*)"
flock "$held"
play 0 "another game uses this folder" --data ann --server "$url" --pin "$pin"
