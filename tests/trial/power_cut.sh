#!/usr/bin/env bash
# Cuts the power while the game is built, and builds again: what ninja and the cache of pictures call finished must be on the
# disk. The disk is an image, and the game a single line. Needs root; ends with code 77 if this computer can't mount images.
set -u
if [ -z "${IS_INSIDE-}" ]; then   # in a namespace of its own, because others would keep the disk mounted
    unshare --mount true || exit 77
    IS_INSIDE=1 exec unshare --mount --propagation private "$0"
fi
. "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")/../../tools/build.sh"

sources=$ROOT folder=$(mktemp -d)
ROOT=$folder/disk
trap 'umount --quiet --lazy "$ROOT"; rm -rf "$folder"' EXIT
mkdir "$ROOT"
truncate --size 100M "$folder/image"
mkfs.ext4 -q "$folder/image" && mount -o loop "$folder/image" "$ROOT" || exit 77

# Only what has been synced remains, but the names and sizes of all files: the kernel writes them first.
cut_power() {
    touch "$ROOT/last"
    sync "$ROOT/last"
    # FS_IOC_GOINGDOWN without writing anything
    perl -e '$flags = pack("L", 2); ioctl(STDIN, 0x8004587d, $flags) || die "$!\n"' <"$ROOT/last" || exit 77
    until umount "$ROOT" 2>/dev/null; do sleep 0.1; done   # the linker may still be ending
    mount -o loop "$folder/image" "$ROOT" || fail "The disk can't be mounted again."
}

printf '#include <cstdio>\nint main() { puts("game"); }\n' >"$ROOT/game.cpp"
cat >"$ROOT/CMakeLists.txt" <<END
cmake_minimum_required(VERSION 3.25)
project(Game VERSION 1 LANGUAGES CXX)
set(BUILD_KIND release CACHE STRING "")
include("$sources/cmake/Options.cmake")
add_library(part STATIC game.cpp)
add_executable(game game.cpp)
target_link_libraries(game part)
END
sync "$ROOT"/*
cmake -S "$ROOT" -B "$ROOT/build/release" -G Ninja >/dev/null || fail "CMake failed."
cut_power
build release game
sync "$ROOT/build/release/.ninja_log" "$ROOT/build/release/.ninja_deps"
cut_power
build release game
[ "$("$ROOT/build/release/game")" = game ] || fail "The game doesn't start after a power cut."
[ -z "$(find "$ROOT/build/release" -name '*.[ao]' -empty)" ] || fail "Libraries or objects are empty after a power cut."

export XDG_CACHE_HOME=$ROOT/cache
printf '#!/bin/sh\necho picture >"$1/picture.png"\n' >"$folder/painter"
chmod +x "$folder/painter"
for _ in drawn copied; do
    bash "$sources/tools/art/draw.sh" "$folder/painter" "$ROOT" -- "$ROOT/picture.png"
    cut_power
    [ -s "$ROOT/picture.png" ] || fail "A picture is empty after a power cut."
    rm "$ROOT/picture.png"
done
