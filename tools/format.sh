#!/usr/bin/env bash
# Gives all sources one format; the setting is .clang-format. With --check it only names those that differ.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

sources() { find engine game server tests tools -name '*.h' -o -name '*.cpp'; }
format() { sources | xargs -d '\n' -P "$(nproc)" -n 20 clang-format "$@"; }

[ "${1-}" = --check ] || { format -i; exit; }
differing=$(format --dry-run -ferror-limit=1 2>&1 | sed -n 's/^\([^ :]*\):.*clang-format.*/\1/p' | sort -u)
[ -z "$differing" ] || { echo "$differing" >&2; exit 1; }
