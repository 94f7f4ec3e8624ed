#!/bin/sh
# Runs a compiler through ccache, which reads a precompiled header that lies there in place of the new one's sources,
# and so would take all new ones for the same: the old one goes first.
for argument; do
    case $argument in
        *.gch) rm -f "$argument" ;;
    esac
done
CCACHE_SLOPPINESS=pch_defines,time_macros exec ccache "$@"
