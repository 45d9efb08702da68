#!/usr/bin/env bash
# A friend in one house plays on a server in another, each behind a router of its own that translates addresses:
# through_routers.sh BIN. Needs network namespaces, ip and nft; without them it says so and ends with 77.
#
#   friend 192.168.1.7 -- 192.168.1.1 router 198.51.100.2 -- 198.51.100.1 router 10.0.0.1 -- 10.0.0.5 server and host
set -euo pipefail
PATH+=:/usr/sbin:/sbin  # nft is there. On Debian only root's PATH has these folders.

skip() {
    echo "skipped: $1"
    exit 77
}
# The rest kills all other processes that it can see, so it runs only as the first process of its own namespace.
if [[ ${2:-} != inside || $$ != 1 ]]; then
    for tool in unshare nsenter ip nft; do command -v "$tool" >/dev/null || skip "there is no $tool"; done
    as_root=()
    ((EUID == 0)) || as_root=(--user --map-root-user)
    apart=(unshare "${as_root[@]}" --net --mount --pid --fork --kill-child --mount-proc)
    "${apart[@]}" true 2>/dev/null || skip "no network namespaces can be had here"
    exec "${apart[@]}" bash "$0" "$(realpath "$1")" inside
fi

# From here on this is the Internet: a network in which the two routers meet. All processes in it end with the first.
bin=$1
folder=$(mktemp -d)
trap '{ kill -KILL -1; wait; } 2>/dev/null; rm -r "$folder"' EXIT  # -1: all but this shell.
cd "$folder"

ip link add one type veth peer name other 2>/dev/null || skip "this kernel has no virtual wires"

# place NAME: makes a network, held by a sleeping process. Until NAME.up exists, that process is still in this network.
declare -A pid
place() {
    unshare --net bash -c 'ip link set lo up && touch "$1" && exec sleep infinity' place "$1.up" &
    pid[$1]=$!
    until [[ -e $1.up ]]; do kill -0 $!; sleep 0.01; done
}
at() { nsenter --target "${pid[$1]}" --net "${@:2}"; }

# wire PLACE ADDRESS PLACE ADDRESS
wires=0
wire() {
    local wire=$((wires += 1))
    ip link add "a$wire" netns "${pid[$1]}" type veth peer name "b$wire" netns "${pid[$3]}"
    at "$1" ip addr add "$2" dev "a$wire"
    at "$1" ip link set "a$wire" up
    at "$3" ip addr add "$4" dev "b$wire"
    at "$3" ip link set "b$wire" up
}

# router PLACE HOME_NETWORK [RULE]: hides a home behind the router's address. Lets in only answers, and what the
# rule forwards.
router() {
    at "$1" bash -c 'echo 1 >/proc/sys/net/ipv4/ip_forward' || skip "this kernel forwards nothing"
    at "$1" nft -f - <<<"
        table ip home {
            chain out { type nat hook postrouting priority 100; ip saddr $2 ip daddr != $2 masquerade; }
            chain in { type nat hook prerouting priority -100; ${3:-} }
            chain pass {
                type filter hook forward priority 0; policy drop;
                ct state { established, related } accept
                ip saddr $2 accept
                ct status dnat accept
            }
        }" || skip "this kernel translates no addresses"
}

for each in friend friends_router hosts_router host; do place "$each"; done
wire friend 192.168.1.7/24 friends_router 192.168.1.1/24
wire friends_router 198.51.100.2/24 hosts_router 198.51.100.1/24
wire host 10.0.0.5/24 hosts_router 10.0.0.1/24
at friend ip route add default via 192.168.1.1
at host ip route add default via 10.0.0.1
router friends_router 192.168.1.0/24
router hosts_router 10.0.0.0/24 "meta l4proto { tcp, udp } th dport 17380 dnat to 10.0.0.5;"

# While the server starts, a VPN takes the host's traffic. The server has to print the address at home all the same.
if at host ip tuntap add vpn mode tun 2>/dev/null; then
    at host ip link set vpn up
    at host ip addr add 10.8.0.6/24 dev vpn
    for half in 0.0.0.0/1 128.0.0.0/1; do at host ip route add $half dev vpn; done
fi
at host "$bin/server" --data served --listen 0.0.0.0 >server.txt &
until grep -qs outbox server.txt; do kill -0 $!; sleep 0.05; done
grep -q "^friends start: ./play --server https://10.0.0.5:17380 " server.txt || { cat server.txt && exit 1; }
at host ip link delete vpn 2>/dev/null || true
pin=$(grep -oP -- '--pin \K\w+' server.txt | head -1)

# play PLACE NAME ADDRESS OPTIONS...: the first ticks of a match of two. A sanitized build also shows where it hangs.
export ASAN_OPTIONS=handle_abort=1
play() {
    at "$1" timeout --signal=ABRT 300 "$bin/headless" --server "https://$3:17380" --pin "$pin" --data "$2" "${@:4}" \
        --ticks 60 >"$2.txt" 2>&1
}
play host ann 10.0.0.5 --open-room 2 &
ann=$!
until grep -qs "^room: " ann.txt; do kill -0 $ann || { cat ann.txt && exit 1; }; sleep 0.05; done
play friend bob 198.51.100.1 --join "$(grep -oP '^room: \K\d+' ann.txt)" || { cat server.txt ann.txt bob.txt && exit 1; }
wait $ann || { cat ann.txt && exit 1; }
for each in ann bob; do grep -E '^(result|ticks|hash):' $each.txt >$each.match; done
diff ann.match bob.match
grep -q '^ticks: 60$' bob.txt
for each in ann bob; do grep -q '^paid for: ' $each.txt || { cat $each.txt && exit 1; }; done
