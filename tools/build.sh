# Shared by play and check: installs what is missing and builds. To be sourced.
# Everything said here goes to standard error: standard output belongs to the program.

ROOT=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd -P)

fail() {
    echo "$*" >&2
    exit 1
}

# The lists are those of the folder tools.
listed_packages() { (cd "$ROOT/tools" && grep -hv -e '^#' -e '^ *$' "$@"); }

missing_packages() {
    local installed
    installed=" $(dpkg-query -W -f='${db:Status-Status}:${Package} ' 2>/dev/null)"
    for package in $(listed_packages "$@"); do
        [[ $installed == *" installed:$package "* ]] || echo "$package"
    done
}

# show_progress PERCENT TEXT: one line, written over; in a file each tenth has one of its own.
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

# The lists have a lock of their own, which apt-get does not wait for.
update_package_lists() {
    local said
    for _ in {1..120}; do
        said=$("$@" apt-get update 2>&1) && return
        [[ $said == *"Could not get lock"* ]] || break
        sleep 5
    done
    echo "$said" >&2   # older lists may still do
}

# install_packages [LIST...]: those of further lists too.
install_packages() {
    local missing said as_root=()
    missing=$(missing_packages packages.txt "$@")
    [ -n "$missing" ] || return 0

    command -v apt-get >/dev/null || fail "Please install:" $missing
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "Please install as root: apt-get install" $missing
        as_root=(sudo)
    fi
    as_root+=(env DEBIAN_FRONTEND=noninteractive)
    said=$(mktemp)
    update_package_lists "${as_root[@]}"
    # What packages say goes to a file, the progress alone to the pipe: some packages give up when a pipe is full for a moment.
    "${as_root[@]}" sh -c 'exec "$@" 3>&2 2>&1' - apt-get install --yes --no-install-recommends \
        -o DPkg::Lock::Timeout=600 -o APT::Status-Fd=3 -o Dpkg::Use-Pty=0 $missing </dev/null 2>&1 >"$said" | watch_installation
    if [ "${PIPESTATUS[0]}" != 0 ]; then
        cat "$said" >&2
        fail "The packages could not be installed:" $missing
    fi
    rm "$said"
}

# "dlstatus" tells of fetching, "pmstatus" of installing.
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

# configure KIND: the kinds are told in cmake/Options.cmake.
configure() {
    local said
    [ ! -f "$ROOT/build/$1/build.ninja" ] || return 0
    said=$(cmake -S "$ROOT" -B "$ROOT/build/$1" -G Ninja -DBUILD_KIND="$1" 2>&1) || fail "$said"
}

# build KIND [TARGET...]
build() {
    local folder="$ROOT/build/$1" kind=$1
    shift
    configure "$kind"
    # shellcheck disable=SC2046
    NINJA_STATUS="step %t " ninja -C "$folder" "$@" | watch_build $(ninja -C "$folder" -t commands "$@" | weigh_all)
    [ "${PIPESTATUS[0]}" = 0 ] || fail "The build failed: $kind"
}

# Sets how long a step keeps one core, about, in tenths of a second; told by its command or by ninja's words for it.
weigh() {
    case $1 in
        *draw.sh* | *Drawing* | *Painting*) tenths=60 ;;
        *fluidsynth* | *Playing*) tenths=30 ;;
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

# Says how many steps there are, and how long they take together.
weigh_all() {
    local step tenths steps=0 total=0
    while IFS= read -r step; do
        weigh "$step"
        ((++steps, total += tenths))
    done
    echo "$steps $total"
}

# watch_build STEPS TENTHS: of a build that has everything to do. What isn't progress is an error, and shown whole.
watch_build() {
    local line steps tenths total percent done=0 cores
    cores=$(nproc) SECONDS=0
    while IFS= read -r line; do
        case $line in
            "ninja: "* | "-- "* | "step "*"Re-"*) ;;   # what goes before
            "step "*)
                read -r _ steps _ <<<"$line"
                weigh "$line"
                ((done += tenths, total = $2 * steps / $1 + 1, done = done < total ? done : total))
                percent=$((100 * done / total))
                # At first the pace is a usual one, then more and more that of this build.
                show_progress "$percent" "Building: $percent %, $(tell_time \
                    $(((total - done) * (SECONDS + 20) / (done + 200 * cores))))"
                ;;
            *)
                end_progress
                echo "$line" >&2
                ;;
        esac
    done
    end_progress
}

tell_time() {
    if (($1 > 90)); then
        echo "about $((($1 + 30) / 60)) minutes left"
    else
        echo "about $((($1 / 10 + 1) * 10)) seconds left"
    fi
}

# Pictures, sounds and stages, for a build of another kind that runs beside this one.
make_assets() {
    configure release
    exec ninja --quiet -j $((($(nproc) + 1) / 2)) -C "$ROOT/build/release" developers_assets
}
