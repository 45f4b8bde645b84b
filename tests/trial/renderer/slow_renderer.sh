#!/usr/bin/env bash
# slow_renderer.sh BUILD PROGRAM ARGUMENT...: slows the software renderer where it could damage the heap. Without any pause
# the trial has tested nothing: then SlowRenderer.cpp doesn't suit this version of the renderer. Only parts of the tour
# without a screen need none.
pauses=$(mktemp)
trap 'rm "$pauses"' EXIT
said=$(RENDERER_PAUSES=$pauses LD_PRELOAD=$1/libslow_renderer.so "$1/$2" "${@:3}" 2>&1)
code=$?
echo "$said"
echo "$(stat -c %s "$pauses") pauses"
[ "$code" = 0 ] || exit "$code"
[ -s "$pauses" ] || [[ $said == *$'\n0 screens checked'* ]] || exit 1
