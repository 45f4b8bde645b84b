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
    local missing as_root=()
    missing=$(missing_packages packages.txt "$@")
    [ -n "$missing" ] || return 0

    command -v apt-get >/dev/null || fail "Please install:" $missing
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "Please install as root: apt-get install" $missing
        as_root=(sudo)
    fi
    echo "Installing:" $missing >&2
    as_root+=(env DEBIAN_FRONTEND=noninteractive)
    update_package_lists "${as_root[@]}"
    "${as_root[@]}" apt-get install --yes --no-install-recommends -o DPkg::Lock::Timeout=600 \
        $missing </dev/null >&2 || fail "The packages could not be installed."
}

# build KIND [TARGET...]: the kinds are told in cmake/Options.cmake.
build() {
    local kind=$1 folder="$ROOT/build/$1"
    shift
    if [ ! -f "$folder/build.ninja" ]; then
        cmake -S "$ROOT" -B "$folder" -G Ninja -DBUILD_KIND="$kind" >&2 || fail "Could not configure: $kind"
    fi
    ninja -C "$folder" "$@" >&2 || fail "The build failed: $kind"
}
