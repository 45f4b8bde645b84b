#!/usr/bin/env bash
# draw.sh PROGRAM FOLDER INPUTS... -- OUTPUTS...
# Like ccache, but for pictures: runs `PROGRAM FOLDER INPUTS`, or copies the outputs from the cache if the same program
# has already run with the same inputs.
set -eu
program=$1 folder=$2
shift 2
inputs=()
while [ "$1" != -- ]; do
    inputs+=("$1")
    shift
done
shift

cache=${XDG_CACHE_HOME:-${HOME:-/tmp}/.cache}/veldaria/pictures
drawn=$cache/$(sha256sum "$program" "${inputs[@]}" | cut -d' ' -f1 | sha256sum | cut -d' ' -f1)
[ -z "$(find "$drawn" -empty 2>/dev/null)" ] || rm -rf "$drawn"   # from a power cut, before pictures were synced
if [ ! -d "$drawn" ]; then
    "$program" "$folder" "${inputs[@]}"
    mkdir -p "$cache"
    find "$cache" -mindepth 1 -maxdepth 1 -mtime +30 -exec rm -rf {} + 2>/dev/null || true   # others may rename parts
    part=$(mktemp -d "$cache/part.XXXXXX")
    cp "$@" "$part"
    sync "$@" "$part"/*   # see cmake/Options.cmake
    mv -T "$part" "$drawn" 2>/dev/null || rm -rf "$part" # another process was faster
    exit
fi
touch "$drawn"
for output; do cp "$drawn/${output##*/}" "$output"; done
sync "$@"
