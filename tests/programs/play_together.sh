#!/usr/bin/env bash
# Two guests play in a room over TLS. The server is killed and started again, and both matches must end alike:
# play_together.sh BIN
set -euo pipefail
bin=$(realpath "$1")
folder=$(mktemp -d)
cd "$folder"
# serve PORT ROOM_PORT
serve() {
    "$bin/server" --data friends --listen 0.0.0.0 --port "$1" --room-port "$2" >served &
    server=$!
}
serve 0 0
trap 'kill $server $(jobs -p) 2>/dev/null || true; wait; rm -r "$folder"' EXIT

until grep -qs outbox served; do kill -0 $server; sleep 0.05; done
port=$(grep -oP 'listening on .*:\K\d+' served)
room_port=$(grep -oP 'UDP \K\d+' served)
there=(--server "https://127.0.0.1:$port" --pin "$(grep -oP -- '--pin \K\w+' served)")

"$bin/headless" "${there[@]}" --data ann --open-room 2 --ticks 60 >ann.txt 2>&1 &
ann=$!
until grep -qs "^room: " ann.txt; do kill -0 $ann || { cat ann.txt; exit 1; }; sleep 0.05; done
"$bin/headless" "${there[@]}" --data bob --join "$(grep -oP '^room: \K\d+' ann.txt)" --ticks 60 >bob.txt 2>&1 &
bob=$!
until (($(cat friends/matches/* 2>/dev/null | grep -c '"frame"') >= 5)); do kill -0 $ann $bob || { cat ann.txt bob.txt; exit 1; }; sleep 0.05; done
kill -KILL $server
{ wait $server || true; } 2>/dev/null
serve "$port" "$room_port"
wait $bob || { cat bob.txt; exit 1; }
wait $ann || { cat ann.txt; exit 1; }
for each in ann bob; do grep -E '^(result|ticks|hash):' $each.txt >$each.match; done
diff ann.match bob.match
grep -q '^ticks: 60$' ann.txt
