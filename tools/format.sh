#!/usr/bin/env bash
# Formats all sources according to .clang-format. With --check, only lists files that differ.
# Skips files that haven't changed since the last successful run.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

# Each version breaks some lines differently.
if ! command -v clang-format-19 >/dev/null; then
    echo "Only clang-format-19, which Debian 12 and 13 have, formats these sources." >&2
    exit 77   # ctest shows the check as skipped
fi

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
