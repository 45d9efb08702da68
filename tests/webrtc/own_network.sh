#!/usr/bin/env bash
# Runs a program in a network of its own: unshare --net own_network.sh PROGRAM...
# Peers look for each other on real interfaces only, never on loopback.
set -euo pipefail
ip link set lo up
ip link add near type veth peer name far
ip addr add 192.0.2.1/24 dev near
ip link set near up
ip link set far up
exec "$@"
