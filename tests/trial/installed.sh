#!/usr/bin/env bash
# Builds, packages and installs the release by the commands of README.md, exactly as they are written there, plays it with a
# simulated mouse, and removes it. Needs the development build.
set -u
. "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")/../../tools/build.sh"
cd "$ROOT" || exit
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
unset DISPLAY WAYLAND_DISPLAY
export SDL_AUDIODRIVER=dummy
[ "$(id -u)" != 0 ] || sudo() { "$@"; }

# run COMMAND: prints its output only if it fails.
run() { said=$(eval "$1" 2>&1 <<<y) || fail "$(tail -n 60 <<<"$said")" "This command fails: $1"; }   # "y" for apt
version() { dpkg-query -W -f '${Version}' veldaria; }
install_packages_of_readme() { while IFS= read -r command; do run "$command"; done < <(install_commands); }

install_packages_of_readme
first=$(version)
install_packages_of_readme   # as after a change
dpkg --compare-versions "$first" lt "$(version)" || fail "The first build is still installed."
! cmake --install build/development --prefix "$folder/none" >/dev/null 2>&1 || fail "The development build was installed."

# Files that were installed without a package can be moved: programs find theirs relative to themselves.
run "cmake --install build/release --prefix '$folder/before'"
mv "$folder/before" "$folder/moved"
run "desktop-file-validate /usr/share/applications/veldaria.desktop"
[ -z "$said" ] || fail "$said"
for place in /usr "$folder/moved"; do
    for program in "$place"/bin/veldaria{,-server}; do
        [ "$("$program" --version)" = "Veldaria $(version)" ] || fail "$program has another version."
        [[ $("$program" --help) == *"Usage: ${program##*/} "* ]] || fail "$program --help names another program."
    done
    run "'$program' --own '$folder/data'"
    [[ $said == *"listening on"* ]] || fail "$said" "$program doesn't work."
done
run 'tests/trial/renderer/slow_renderer.sh "$ROOT/build/development" played_by_mouse /usr/bin/veldaria'

run "sudo apt-get remove --yes veldaria veldaria-server"
said=$(find /usr/bin /usr/lib /usr/share -name 'veldaria*' -not -path "$ROOT/*")
[ -z "$said" ] || fail "These files remain after the packages have been removed:" $said
