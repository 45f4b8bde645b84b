#!/usr/bin/env bash
# Formats all sources according to .clang-format. With --check, only lists files that differ. Always uses the same version,
# because each one breaks some lines differently.
# Skips files that haven't changed since the last successful run.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1
command -v clang-format-19 >/dev/null || { echo "The package clang-format-19 is missing." >&2; exit 1; }

last_run=build/formatted
mkdir -p build
touch build/formatted.next   # files changed from now on are checked in the next run
changed=()
[ ! -e $last_run ] || [ .clang-format -nt $last_run ] || changed=(-newer $last_run)

sources() { find engine game server tests tools \( -name '*.h' -o -name '*.cpp' \) "${changed[@]}"; }
format() { sources | xargs -r -d '\n' -P "$(nproc)" -n 20 clang-format-19 "$@"; }

if [ "${1-}" = --check ]; then
    differing=$(format --dry-run -ferror-limit=1 2>&1 | sed -n 's/^\([^ :]*\):.*clang-format.*/\1/p' | sort -u)
    [ -z "$differing" ] || { echo "$differing" >&2; exit 1; }
else
    format -i || exit
fi
mv build/formatted.next $last_run
