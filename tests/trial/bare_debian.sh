#!/usr/bin/env bash
# Installs the game on a bare Debian by the commands of README.md, exactly as they are written there; changes a source,
# installs again, and removes both packages. Prints how long each step takes: half an hour altogether. Needs root,
# debootstrap and 10 GB.
#   tests/trial/bare_debian.sh RELEASE [FOLDER]    RELEASE: bookworm or trixie. FOLDER keeps the bare system and its packages
#   BUILT=1 tests/trial/bare_debian.sh ...         takes over what build/release contains, to save the full build, if this
#                                                  computer has the same release
set -u
trap "exit 130" INT TERM   # the first process of a namespace ignores them otherwise
. "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")/../../tools/build.sh"

[ "$(id -u)" = 0 ] || fail "Only root can create a system."
release=${1:?a release of Debian, such as trixie}
cache=$(realpath -m "${2:-$HOME/.cache/veldaria-bare}/$release")
# In a namespace of its own, whose end also ends all processes and mounts.
[ -n "${IS_INSIDE-}" ] || IS_INSIDE=1 exec unshare --mount --pid --fork --kill-child --propagation private "$0" "$@"

system=$cache/system
log=$cache/log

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
    chroot --userspec=player "$system" env -i HOME=/home/player USER=player LANG=C.UTF-8 PATH=/usr/local/bin:/usr/bin:/bin \
        ${CMAKE_BUILD_PARALLEL_LEVEL+CMAKE_BUILD_PARALLEL_LEVEL=$CMAKE_BUILD_PARALLEL_LEVEL} \
        bash -c "cd $ROOT && $1"
}
expect() { as_player "$2" >"$log" 2>&1 </dev/null || fail "$(tail -n 20 "$log")" "It isn't so that $1: $2"; }

create_base() {
    local mirror
    mirror=$(apt-get indextargets --format '$(REPO_URI)' 'Created-By: Packages' 'Label: Debian' | head -n 1)
    rm -rf "$cache/base.new"
    debootstrap --variant=minbase --include=ca-certificates,sudo "$release" "$cache/base.new" "$mirror" &&
        mv "$cache/base.new" "$cache/base"
}

# In the same folder as here, so that what was built there can be used. Without the history.
copy_sources() {
    mkdir -p "$system$ROOT/build"
    find "$ROOT" -mindepth 1 -maxdepth 1 -not -name build -not -name .git -exec cp -a -t "$system$ROOT" {} +
    if [ -n "${BUILT-}" ]; then
        cp -a -t "$system$ROOT/build" "$ROOT/build/release" "$ROOT/build/generated"
        chroot "$system" apt-get update
        chroot "$system" apt-get install --no-install-recommends ccache   # the build may have used it
    fi
    chroot "$system" chown -R player: "$ROOT"
}

create_system() {
    rm -rf "$system"
    mkdir -p "$cache/archives/partial"
    cp -a "$cache/base" "$system"
    cp -L /etc/resolv.conf /etc/hosts "$system/etc/"
    mount -t proc proc "$system/proc"
    mount --rbind /dev "$system/dev"
    mount --bind "$cache/archives" "$system/var/cache/apt/archives"
    # Answers apt's question whether to continue.
    echo 'APT::Get::Assume-Yes "true"; Binary::apt::APT::Keep-Downloaded-Packages "true";' >"$system/etc/apt/apt.conf.d/99player"
    chroot "$system" useradd --create-home --shell /bin/bash player
    echo 'player ALL=(ALL) NOPASSWD: ALL' >"$system/etc/sudoers.d/player"
    copy_sources
}

install_by_readme() {
    local command
    while IFS= read -r command; do step "$command" as_player "$command"; done < <(install_commands)
}
version() { as_player "dpkg-query -W -f '\${Version}' veldaria-server"; }

mkdir -p "$cache"
[ -d "$cache/base" ] || step "a bare Debian" create_base
step "a computer with the game's sources" create_system
install_by_readme
first=$(version)
expect "the server starts" 'veldaria-server --own ~/server 2>&1 | grep "listening on"'
step "a display" as_player 'sudo apt install --no-install-recommends xauth xvfb'   # only now: it brings libraries along
expect "the game starts" 'xvfb-run --auto-servernum timeout 20 veldaria; [ $? = 124 ]'
expect "there are manual pages" 'ls /usr/share/man/man6/veldaria.6.gz /usr/share/man/man6/veldaria-server.6.gz'

echo "--- after a change"
expect "a source can be changed" 'sed -i "s/show this help/show this new help/" server/ServerOptions.cpp'
install_by_readme
second=$(version)
dpkg --compare-versions "$first" lt "$second" || fail "$second isn't newer than $first."
expect "the new server is installed" 'veldaria-server --help | grep "this new help"'
expect "both programs tell their build" "[ \"\$(veldaria --version; veldaria-server --version)\" = \"Veldaria $second
Veldaria $second\" ]"

accounts=/var/lib/private/veldaria-server
expect "a service has accounts" "sudo mkdir -p $accounts && sudo touch $accounts/server.db"
step "sudo apt remove veldaria veldaria-server" as_player 'sudo apt remove veldaria veldaria-server'
expect "no program remains" '[ -z "$(find /usr -name "veldaria*")" ]'
expect "accounts and saved games remain" "sudo ls $accounts/server.db ~/.local/share/veldaria"
step "sudo apt purge veldaria-server" as_player 'sudo apt purge veldaria-server'
expect "the accounts are gone" "! sudo ls $accounts"
expect "saved games remain" 'ls ~/.local/share/veldaria'
umount --recursive --lazy "$system/proc" "$system/dev" "$system/var/cache/apt/archives"
rm -rf --one-file-system "$system"
echo "Everything is as README.md says."
