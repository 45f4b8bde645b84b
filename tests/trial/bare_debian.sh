#!/usr/bin/env bash
# Tries the game on a bare Debian: installs it by the commands of README.md, exactly as they are written there; changes a
# source, installs again, removes both packages, runs ./check, renames the folder, and runs ./play. Prints how long each step
# takes. Needs root, debootstrap and 10 GB; ends with code 77 if this computer can't create such a system.
#   tests/trial/bare_debian.sh RELEASE            RELEASE: bookworm, trixie or forky
#   tests/trial/bare_debian.sh RELEASE install    only until ./check has built the tests
#   tests/trial/bare_debian.sh RELEASE check      the rest: runs all tests, and ./play
# ~/.cache/veldaria-bare keeps downloaded packages and compiled sources for the next time.
set -u
trap "exit 130" INT TERM   # the first process of a namespace ignores them otherwise
. "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")/../../tools/build.sh"
. "$ROOT/tests/trial/bare_base.sh"

# In namespaces of its own, whose end also ends all processes and mounts.
apart=(unshare --mount --pid --ipc --fork --kill-child --propagation private)
if [ -z "${IS_INSIDE-}" ]; then
    "${apart[@]}" mount -t proc proc /proc || cannot_create "Namespaces and mounts aren't allowed."
    IS_INSIDE=1 exec "${apart[@]}" "$0" "$@"
fi

part=${2-all}
folder="/home/player/Bob's games & more (1)" renamed="/home/player/Bob's games & more (2)"   # the game's, in the new system
system=$cache/system
log=$cache/log
reserve "$system"

# step TEXT COMMAND...
step() {
    local text=$1
    shift
    SECONDS=0
    "$@" >"$log" 2>&1 </dev/null || fail "$(tail -n 60 "$log")" "FAILED after $SECONDS s: $text"
    echo "$SECONDS s: $text"
}
# Runs a command as a player who has opened a terminal in the game's folder.
as_player() {
    "${offline[@]}" chroot --userspec=player "$system" env -i HOME=/home/player USER=player LANG=C.UTF-8 \
        PATH=/usr/local/bin:/usr/bin:/bin bash -c "cd \"$folder\" && $1"
}
offline=()
# Has a network of its own, because games on the same computer find one another's servers and displays.
expect() {
    local offline=(unshare --net sh -c 'ip link set lo up && exec "$@"' -)
    as_player "$2" >"$log" 2>&1 </dev/null || fail "$(tail -n 20 "$log")" "It isn't so that $1: $2"
}

# The sources are there without the history.
create_system() {
    copy_base "$system"
    as_root "$system" useradd --create-home --shell /bin/bash player
    echo 'player ALL=(ALL) NOPASSWD: ALL' >"$system/etc/sudoers.d/player"
    mkdir -p "$system$folder"
    find "$ROOT" -mindepth 1 -maxdepth 1 -not -name build -not -name .git -exec cp -a -t "$system$folder" {} +
    open_system
    as_root "$system" chown -R player: /home/player
    as_root "$system" apt-get update
    as_root "$system" apt-get install --no-install-recommends ccache   # only saves time
}
open_system() {
    mkdir -p "$cache"/{archives/partial,ccache} "$system/home/player/.cache/ccache"
    mount -t proc proc "$system/proc"
    mount --rbind /dev "$system/dev"
    mount --bind "$cache/archives" "$system/var/cache/apt/archives"
    mount --bind "$cache/ccache" "$system/home/player/.cache/ccache"
}

install_by_readme() {
    local command
    while IFS= read -r command; do step "$command" as_player "$command"; done < <(install_commands)
}
version() { as_player "dpkg-query -W -f '\${Version}' veldaria-server"; }

install_and_remove() {
    local first second accounts=/var/lib/private/veldaria-server saved='~/.local/share/veldaria'
    install_by_readme
    first=$(version)
    expect "the server starts" 'veldaria-server --own ~/server 2>&1 | grep "listening on"'
    step "a display" as_player 'sudo apt install --no-install-recommends xauth xvfb'   # only now: it brings libraries along
    expect "the title appears, and the game can be closed" "xvfb-run --auto-servernum bash -c 'veldaria & game=\$!
        until grep homepage $saved/reports.log; do kill -0 \$game && sleep 0.5 || exit; done; kill \$game; wait \$game'"
    cp "$system$folder/build/packages/veldaria-server.deb" "$cache/"   # for several_servers.sh
    expect "there are manual pages" 'ls /usr/share/man/man6/veldaria.6.gz /usr/share/man/man6/veldaria-server.6.gz'

    echo "--- after a change"
    expect "a source can be changed" 'sed -i "s/show this help/show this new help/" server/ServerOptions.cpp'
    install_by_readme
    second=$(version)
    dpkg --compare-versions "$first" lt "$second" || fail "$second isn't newer than $first."
    expect "the new server is installed" 'veldaria-server --help | grep "this new help"'
    expect "both programs tell their build" "[ \"\$(veldaria --version; veldaria-server --version)\" = \"Veldaria $second
Veldaria $second\" ]"

    expect "a service has accounts" "sudo mkdir -p $accounts && sudo touch $accounts/server.db"
    step "sudo apt remove veldaria veldaria-server" as_player 'sudo apt remove veldaria veldaria-server'
    expect "no program remains" '[ -z "$(find /usr -name "veldaria*")" ]'
    expect "accounts and saved games remain" "sudo ls $accounts/server.db $saved"
    step "sudo apt purge veldaria-server" as_player 'sudo apt purge veldaria-server'
    expect "the accounts are gone" "! sudo ls $accounts"
    expect "saved games remain" "ls $saved"
}

if [ "$part" != check ]; then
    create_base
    step "a computer with the game's sources" create_system
    install_and_remove
    step "./check Merge" as_player './check Merge'   # builds all tests
fi
if [ "$part" != install ]; then
    [ "$part" = all ] || open_system
    step "./check" as_player ./check
    mv "$system$folder" "$system$renamed"
    folder=$renamed
    step "./play" as_player tests/trial/play.sh
    as_root "$system" apt-get autoclean >"$log"
    umount --recursive --lazy "$system/proc" "$system/dev" "$system/var/cache/apt/archives" "$system/home/player/.cache/ccache"
    rm -rf --one-file-system "$system"
    echo "Everything is as README.md says."
fi
