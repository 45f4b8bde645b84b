# Sourced by trials that need a bare Debian. The first argument of the script is its release.
release=${1:?a release of Debian, such as trixie}
cache=~/.cache/veldaria-bare/$release

cannot_create() {
    echo "$*"$'\n'"This computer can't create a bare Debian ($release)." >&2
    exit 77
}
[ "$(id -u)" = 0 ] || cannot_create "Only root can do it."

# reserve FOLDER: for this trial alone, until it ends.
reserve() {
    mkdir -p "$cache"
    exec 9>"$1.lock"
    flock --nonblock 9 || fail "Another trial uses $1."
}

# create_base: from the server that this computer gets its own packages from.
create_base() {
    local mirror said base=$cache/base
    [ ! -d "$base" ] || return 0
    update_package_lists env
    mirror=$(apt-get indextargets --format '$(REPO_URI)' 'Created-By: Packages' 'Label: Debian' | head -n 1)
    for _ in {1..3}; do
        rm -rf "$base.new" && mkdir -p "$base.new"
        said=$(debootstrap --variant=minbase --include=ca-certificates,sudo "$release" "$base.new" "$mirror" 2>&1) &&
            sync --file-system "$base.new" && mv "$base.new" "$base" && return
    done
    cannot_create "$said"
}

# copy_base FOLDER: a new system there, without questions of apt.
copy_base() {
    rm -rf --one-file-system "$1"
    cp -a "$cache/base" "$1"
    cp -L /etc/resolv.conf /etc/hosts "$1/etc/"
    echo 'APT::Get::Assume-Yes "true"; Binary::apt::APT::Keep-Downloaded-Packages "true"; Acquire::Retries "10";' \
        >"$1/etc/apt/apt.conf.d/99trial"
    echo force-unsafe-io >"$1/etc/dpkg/dpkg.cfg.d/trial"
}

# as_root FOLDER COMMAND...: in the system in this folder, without the variables of this one.
as_root() {
    chroot "$1" env -i HOME=/root LANG=C.UTF-8 DEBIAN_FRONTEND=noninteractive PATH=/usr/sbin:/usr/bin:/sbin:/bin "${@:2}"
}
