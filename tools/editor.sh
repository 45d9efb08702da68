#!/usr/bin/env bash
# Writes build/compile_commands.json, where clangd and clang-tidy look up how a file is compiled. The list of the release
# build does not serve them: it has batches of files and a precompiled header.
set -euo pipefail
cd "$(dirname "$(realpath "$0")")/.."
tools/build.sh editor sim_messages online_messages
ln -sf editor/compile_commands.json build/
