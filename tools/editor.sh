#!/usr/bin/env bash
# Writes build/compile_commands.json, where clangd and clang-tidy look up how a file is compiled. The list of the release
# build does not serve them, because it has batches of files.
set -euo pipefail
cd "$(dirname "$(realpath "$0")")/.."
tools/build.sh debug sim_messages online_messages
ln -sf debug/compile_commands.json build/
