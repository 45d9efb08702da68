#!/bin/sh
# Compiles through ccache, so that all work trees share what one of them has compiled: ccache.sh SOURCES COMPILER...
export CCACHE_BASEDIR="$1" CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_PCH_EXTSUM=1
shift

# Makes paths relative, because full paths differ between work trees.
for word; do
    shift
    set -- "$@" "${word#"$PWD"/}"
done
case " $* " in *" c++-header "*) ;; *) exec ccache "$@" ;; esac

# Each tree makes its own precompiled header, which contains paths. ccache compares a checksum of its includes instead.
"$@" || exit
for word; do
    case $previous in -MF) dependencies=$word ;; -o) header=$word ;; esac
    previous=$word
done
# In the list of dependencies, "\ " is a blank within a path.
sed 's/\\#/#/g; s/\\ /\a/g' "$dependencies" | tr ' \a' '\n ' | grep '^/' | grep -v cmake_pch | xargs -d '\n' cat |
    cksum >"$header.sum"
