#!/usr/bin/env bash
# Runs ./play as a new player does: without a display, in a window on a virtual one, as a server, and by commands. On a
# fresh clone, this is also the first build. The player's own data isn't touched. Needs Xvfb.
set -u
. "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")/../../tools/build.sh"

folder=$(mktemp -d)
trap 'kill $(jobs -p) 2>/dev/null; wait; rm -rf "$folder"' EXIT
cd "$folder" || exit
export ROOT XDG_DATA_HOME=$folder/data SDL_AUDIODRIVER=dummy
unset DISPLAY WAYLAND_DISPLAY SDL_VIDEODRIVER

# expect TEXT CONDITION: prints the text, or ends with the output of the last program.
expect() {
    eval "$2" || fail "$(tail -n 40 said)"$'\n'"It isn't so that $1."
    echo "$1"
}

# start PROGRAM...
start() {
    "$@" >said 2>&1 &
    program=$!
}
# wait_until TEXT CONDITION: waits as long as the program runs, because it may have to build the game first.
wait_until() {
    until eval "$2"; do
        kill -0 "$program" 2>/dev/null || break
        sleep 0.1
    done
    expect "$1" "$2"
}
# end SIGNAL
end() {
    kill "-$1" "$program"
    wait "$program"
    code=$?
    expect "it ends with code 0 after SIG$1" '[ $code = 0 ]'
    expect "it has logged no error" '! grep -E "^E |^[-0-9:. ]+ error " said'
}

expect "--help lists the options" '"$ROOT/play" --help >said && grep -q -e "--server-only" said'
expect "--version tells the version" '[[ $("$ROOT/play" --version) =~ ^Veldaria\ [0-9.]+$ ]]'
expect "the game needs a display" '! "$ROOT/play" >said 2>&1'
command=$(sed -n 's|^ *\(printf .*\)\./play|\1"$ROOT/play"|p' said)
expect "it tells a command that takes a picture without one" '[ -n "$command" ]'

start Xvfb -displayfd 3 -fbdir "$folder" -screen 0 800x1400x24 -nolisten tcp 3>number
wait_until "there is a virtual display" '[ -s number ]'
cp Xvfb_screen0 empty
DISPLAY=:$(cat number) start "$ROOT/play"
wait_until "the game appears on it" '! cmp -s empty Xvfb_screen0'
expect "it is the release" '[ /proc/$program/exe -ef "$ROOT/build/release/game" ]'
expect "no source was compiled with a warning" '! grep -F "[-W" said'   # which doesn't stop a player's build
end TERM

start "$ROOT/play" --server-only
wait_until "the server starts" 'grep -q "listening on" said'
expect "it tells how other computers find it" 'grep -q "^Other computers" said'
expect "it keeps accounts with the player's data" '[ -e data/veldaria/server/server.db ]'
end INT   # Ctrl+C

expect "the command ends" 'timeout 1200 bash -c "$command" >answers 2>said'
expect "its commands succeed" '[ -s answers ] && ! grep -v "\"ok\":true" answers'
expect "there is a picture" '[ "$(head -c 4 title.png)" = "$(printf "\211PNG")" ]'
