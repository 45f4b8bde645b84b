# Sourced by play and check: installs missing packages and builds.
# All messages go to standard error, because standard output belongs to the program.

ROOT=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd -P)

fail() {
    echo "$*" >&2
    exit 1
}

# Package lists are files in tools/.
listed_packages() { (cd "$ROOT/tools" && grep -hv -e '^#' -e '^ *$' "$@"); }

missing_packages() {
    local listed installed
    listed=$(listed_packages packages.txt packages-game.txt "$@")
    installed=" $(dpkg-query -W -f='${db:Status-Status}:${Package} ' ${listed//|/ } 2>/dev/null)"
    for package in $listed; do
        [[ $installed == *" installed:"@($package)" "* ]] || echo "$package"
    done
}

# The commands of README.md that install the game.
install_commands() { sed -n '/^## Install/,/^## /{/^```/,/^```/{/^```/d;p}}' "$ROOT/README.md"; }

# show_progress PERCENT TEXT: updates one line on a terminal. Otherwise prints a line for every 10 %.
i_shown=-1
show_progress() {
    if [ -t 2 ]; then
        printf '\r\e[K%s' "$2" >&2
    elif ((i_shown != $1 / 10)); then
        i_shown=$(($1 / 10))
        echo "$2" >&2
    fi
}
end_progress() { [ ! -t 2 ] || printf '\r\e[K' >&2; }

# The package lists have a separate lock, which apt-get doesn't wait for.
update_package_lists() {
    local said
    for _ in {1..120}; do
        said=$("$@" apt-get update 2>&1) && return
        [[ $said == *"Could not get lock"* ]] || break
        sleep 5
    done
    echo "$said" >&2   # continue: the existing lists may be recent enough
}

# install_packages [LIST...]: installs what the game needs, and the given lists.
install_packages() {
    local missing said obstacles as_root=()
    missing=$(missing_packages "$@")
    [ -n "$missing" ] || return 0

    command -v apt-get >/dev/null || fail "Please install:" $missing
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "Please install as root: apt-get satisfy '${missing//$'\n'/, }'"
        as_root=(sudo)
    fi
    as_root+=(env DEBIAN_FRONTEND=noninteractive LC_ALL=C.UTF-8)
    said=$(mktemp)
    update_package_lists "${as_root[@]}"
    # Package output goes to a file and only the progress to the pipe: some install scripts fail if a pipe is full.
    "${as_root[@]}" sh -c 'exec "$@" 3>&2 2>&1' - apt-get satisfy --yes --no-remove --no-install-recommends \
        -o DPkg::Lock::Timeout=600 -o APT::Status-Fd=3 -o Dpkg::Use-Pty=0 $missing </dev/null 2>&1 >"$said" | watch_installation
    if [ "${PIPESTATUS[0]}" != 0 ]; then
        obstacles=$(apt-get satisfy --simulate --no-install-recommends $missing 2>/dev/null | sed -n 's/^Remv \([^ ]*\).*/\1/p')
        [ -z "$obstacles" ] || fail "These packages exclude some that the game needs. If nothing else needs them, remove them" \
            "and start again:" $obstacles
        cat "$said" >&2
        fail "The packages could not be installed:" $missing
    fi
    rm "$said"
}

# Status lines of apt-get: "dlstatus" for downloads, "pmstatus" for installation.
watch_installation() {
    local kind percent
    while IFS=: read -r kind _ percent _; do
        percent=${percent%.*}
        case $kind in
            dlstatus) show_progress "$percent" "Fetching packages: $percent %" ;;
            pmstatus) show_progress "$percent" "Installing packages: $percent %" ;;
        esac
    done
    end_progress
}

# configure KIND: development, release or sanitizer, see cmake/Options.cmake. Again until ninja has begun, because a power cut
# may leave empty files. Starts anew only if they or a move make it fail, because that forgets options and deletes objects.
configure() {
    local said folder=$ROOT/build/$1
    local options=(-S "$ROOT" -B "$folder" -G Ninja -DBUILD_KIND="$1")
    { [ -s "$folder/CMakeFiles/rules.ninja" ] && ! was_moved "$folder"; } || rm -f "$folder/.ninja_log"
    [ ! -s "$folder/.ninja_log" ] || return 0
    cmake "${options[@]}" &>/dev/null || said=$(cmake --fresh "${options[@]}" 2>&1) || fail "$said"
    said=$(sync --file-system "$folder" 2>&1) || fail "$said"
}

check_owner() {
    local foreign=$ROOT
    ! mkdir -p "$ROOT/build" 2>/dev/null ||
        foreign=$(find "$ROOT/build" -maxdepth 2 ! -type l ! -name 'install_manifest*' ! -writable -print -quit)
    [ -z "$foreign" ] || fail "You may not write to $foreign. If it was built with sudo: sudo chown -R $(id -un) \"$ROOT\""
}

# CMake writes absolute paths. After this folder was moved or copied, they lead to the old place.
was_moved() {
    local source
    source=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$1/CMakeCache.txt" 2>/dev/null)
    [ -n "$source" ] && ! [ "$source" -ef "$ROOT" ]
}

# Files from the future, unpacked while the clock was wrong, would be newer than all that is built. Those that are written
# at this moment are left alone: git would take its own for changed, and a rebase would end.
mend_times() {
    find "$ROOT" \( -name build -o -name .git \) -prune -o -newermt '1 minute' -print0 2>/dev/null | xargs -0r touch -c
}

# build KIND [TARGET...]
build() {
    local folder="$ROOT/build/$1" kind=$1 totals kills
    shift
    check_owner
    mend_times
    configure "$kind"
    totals=$(weigh_all "$kind" "$@")
    if [[ $kind != release && " $* " = *" assets "* ]]; then   # made by the release's build, see make_assets
        configure release
        totals+=" $(weigh_all release developers_assets)"
    fi
    kills=$(count_kills)
    # shellcheck disable=SC2086
    IS_WATCHED=1 NINJA_STATUS="step %t " ninja -C "$folder" "$@" 3>&1 2>&1 | watch_build $totals
    [ "${PIPESTATUS[0]}" != 0 ] || return 0
    [ "$(count_kills)" = "$kills" ] || echo "There was too little free memory. Close other programs and start again: the" \
        "build continues where it stopped." >&2
    fail "The build failed: $kind"
}
# Prints how many processes the kernel has killed because there was too little memory.
count_kills() { grep -s '^oom_kill ' /proc/vmstat; }

# Estimates the time of a build step on one core, in tenths of a second, from its command or its description.
weigh() {
    case $1 in
        *draw.sh* | *Drawing* | *Painting*) tenths=60 ;;
        */assets/music/* | *Playing*) tenths=30 ;;
        *" -c "* | *Building*) weigh_source "$1" ;;
        *) tenths=3 ;;
    esac
}
weigh_source() {
    case $1 in
        *sockets.dir/* | */batches/*) tenths=150 ;;
        *) tenths=20 ;;
    esac
}

# weigh_all KIND [TARGET...]: prints how many steps a full build has, their total time, and how many are done.
weigh_all() {
    local step tenths steps=1 total=0 built   # not 0, even if a build from before an update lacks the target
    while IFS= read -r step; do
        weigh "$step"
        ((++steps, total += tenths))
    done < <(ninja -C "$ROOT/build/$1" -t commands "${@:2}" 2>/dev/null)
    built=$(cat "$ROOT/build/$1/.ninja_log" 2>/dev/null | wc -l)
    echo "$steps $total $((built < steps ? built : steps))"
}

# watch_build TOTALS [TOTALS]: shows the progress of one or two builds that run together, given what weigh_all prints. Other
# output is an error.
watch_build() {
    local all_steps=$1 all_tenths=$2 steps=$(($1 - $3)) line tenths done=0 cores
    local all_asset_steps=${4-1} all_asset_tenths=${5-0} asset_steps=$((${4-0} - ${6-0}))
    cores=$(nproc) SECONDS=0
    # ninja is silent until the first step is done, which takes up to a minute.
    ((steps + asset_steps == 0)) || show_build
    while IFS= read -r line; do
        case $line in
            "ninja: "[!ew]* | "-- "* | "step "*" Re-"* | "asset "*" Re-"*) ;;   # preparation, but neither errors nor warnings
            "step "* | "asset "*)
                [[ $line = asset* ]] || read -r _ steps _ <<<"$line"
                [[ $line = step* ]] || read -r _ asset_steps _ <<<"$line"
                weigh "$line"
                ((done += tenths))
                show_build
                ;;
            *)
                end_progress
                echo "$line" >&2
                ;;
        esac
    done
    end_progress
}
# The estimate starts with a typical speed and adapts to the speed of this build.
show_build() {
    local total=$((all_tenths * steps / all_steps + all_asset_tenths * asset_steps / all_asset_steps + 1))
    ((done = done < total ? done : total))
    show_progress $((100 * done / total)) \
        "Building: $((100 * done / total)) %, $(tell_time $(((total - done) * (SECONDS + 20) / (done + 200 * cores))))"
}

tell_time() {
    if (($1 > 90)); then
        echo "about $((($1 + 30) / 60)) minutes left"
    else
        echo "about $((($1 / 10 + 1) * 10)) seconds left"
    fi
}

# Prints the number that was given to the running ninja with -j, if any.
told_jobs() {
    local process=$PPID
    while [ "$process" -gt 1 ] && [ "$(cat "/proc/$process/comm")" != ninja ]; do
        process=$(sed -n 's/^PPid:\t//p' "/proc/$process/status")
    done
    tr '\0' ' ' <"/proc/$process/cmdline" | sed -n 's/.* -j *\([0-9][0-9]*\) .*/\1/p'
}

# Creates pictures, sounds and stages while another kind of build is running, which keeps the other half of the jobs.
make_assets() {
    local jobs limit=() quiet=--quiet
    if [ -n "${IS_WATCHED-}" ]; then
        quiet=
        exec >&3   # ninja would show nothing until all is done
        export NINJA_STATUS="asset %t "
    else
        configure release
    fi
    jobs=$(told_jobs)
    if [ -n "$jobs" ]; then
        jobs=$((jobs > 1 ? jobs / 2 : 1))
        limit=(taskset --cpu-list "0-$((jobs - 1))")   # each program that draws would otherwise use all cores
    fi
    exec "${limit[@]}" ninja $quiet -j "${jobs:-$((($(nproc) + 1) / 2))}" -C "$ROOT/build/release" developers_assets
}
