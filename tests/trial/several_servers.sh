#!/usr/bin/env bash
# Moves a server with a player to PostgreSQL by the commands of server/README.md, exactly as they are written there, on a
# bare Debian that runs systemd. Needs root and debootstrap; ends with code 77 if this computer can't create such a system.
#   tests/trial/several_servers.sh RELEASE [PACKAGE]    RELEASE: bookworm or trixie. PACKAGE: veldaria-server.deb for it,
#                                                       by default the one that bare_debian.sh has built there
set -u
. "$(dirname "$(readlink -f "${BASH_SOURCE[0]}")")/../../tools/build.sh"
. "$ROOT/tests/trial/bare_base.sh"

package=${2-$cache/veldaria-server.deb}
[ -f "$package" ] || fail "There is no $package."
system=$cache/system-systemd
reserve "$system"

# Only now with a network: the running system has none, so the packages that the README installs must be there.
create_system() {
    copy_base "$system"
    cp "$package" "$system/root/veldaria-server.deb"
    as_root "$system" apt-get update && as_root "$system" apt-get install --no-install-recommends \
        curl dbus openssl postgresql postgresql-client sqlite3 systemd-sysv /root/veldaria-server.deb &&
        echo "127.0.0.1 localhost a.example db.example $(hostname)" >"$system/etc/hosts"
}

# The first process of a new namespace becomes systemd.
boot() {
    cd "$system" && mount --bind . . && cd "$system" || exit
    mount -t proc proc proc
    mount -t sysfs -o ro sysfs sys
    mount -t tmpfs tmpfs sys/fs/cgroup
    mount -t cgroup2 cgroup2 sys/fs/cgroup
    mount -t tmpfs -o mode=755 tmpfs run
    mount --rbind /dev dev
    ip link set lo up
    mkdir -p before && pivot_root . before && umount --lazy /before
    exec env -i container=private PATH=/usr/sbin:/usr/bin:/sbin:/bin init </dev/null >/var/log/boot 2>&1
}

# inside COMMANDS: as the operator. Stops at the first error.
inside() {
    nsenter --target "$init" --all env -i PATH=/usr/sbin:/usr/bin:/sbin:/bin HOME=/root PGPASSWORD=secret bash -ec "$1"
}
# step TEXT COMMANDS
step() {
    said=$(inside "$2" 2>&1 <<<$'secret\nsecret') || fail "$said" "FAILED: $1"   # createuser asks twice
    echo "$1"
}
# expect TEXT COMMANDS: TEXT is part of what they print.
expect() {
    said=$(inside "$2" 2>&1 </dev/null)
    [[ $said == *"$1"* ]] || fail "$said" "This doesn't say \"$1\": $2"
}
# block SECTION NUMBER: the commands or lines of this part of the README.
block() {
    awk -v title="### $1" -v number="$2" '/^#/ { inside = $0 == title } !inside { next }
        /^```/ { isOpen = !isOpen; count += isOpen; next } isOpen && count == number' "$ROOT/server/README.md"
}
wait_for() { echo "timeout 300 sh -c 'until curl -sfk $1/health; do sleep 0.1; done'"; }
ask() { echo "curl -sk $1/v1/$2 -d '$3'"; }

create_base
said=$(create_system 2>&1) || fail "$said"
export -f boot
export system
unshare --mount --pid --net --uts --ipc --cgroup --fork --kill-child --propagation private bash -c boot &
machine=$! SECONDS=0
trap 'kill -KILL $machine; wait $machine 2>/dev/null; rm -rf --one-file-system "$system"' EXIT
until init=$(pgrep -P $machine) && [ -S "/proc/$init/root/run/dbus/system_bus_socket" ]; do
    ((SECONDS < 300)) && kill -0 $machine || cannot_create "$(tail -n 20 "$system/var/log/boot")" "systemd doesn't start."
    sleep 0.2
done

step "The service starts" "$(block "With systemd" 1); $(wait_for 127.0.0.1:7350)"
secret='"dID": "anna-0123456789-anna"'
token=$(inside "$(ask 127.0.0.1:7350 getToken "{$secret}")" | sed 's/.*"token":"\([^"]*\)".*/\1/')
step "A player has a name and a score" "$(ask 127.0.0.1:7350 setName "{\"token\": \"$token\", \"name\": \"Zoë\"}")
    $(ask 127.0.0.1:7350 reportScore "{\"token\": \"$token\", \"board\": \"veldaria-classic-1\", \"score\": 4321}")"

step "There is a database" "$(block "Several servers" 1)"
step "It accepts connections" "$(block "Several servers" 2)"
settings="$(block "Several servers" 4)
$(block "With systemd" 2 | tail -n +4)"
step "The service is configured" "mkdir -p /etc/ssl/a.example /etc/systemd/system/veldaria-server.service.d
    cd /etc/ssl/a.example && openssl req -x509 -newkey rsa:2048 -nodes -subj /CN=a.example -keyout key.pem -out cert.pem
    install -m 600 /dev/null /etc/veldaria-database
    echo \"PGPASSWORD='secret'\" >/etc/veldaria-database
    echo '$settings' >/etc/systemd/system/veldaria-server.service.d/override.conf
    systemctl daemon-reload"
inside "systemctl restart veldaria-server"
step "It waits for the accounts" \
    "timeout 300 sh -c 'until systemctl status veldaria-server | grep \"has no accounts yet\"; do sleep 0.2; done'"
step "The accounts are copied" "$(block "Several servers" 3)"
step "The service runs with the new database" "systemctl restart veldaria-server; $(wait_for https://a.example:7350)"
expect '"n":"Zoë"' "$(ask https://a.example:7350 login "{\"token\": \"$token\", $secret}")"
expect '"score":4321' "$(ask https://a.example:7350 getScores "{\"token\": \"$token\", \"board\": \"veldaria-classic-1\"}")"
expect 'removed the score 4321' "$(grep -o "sudo sh -ac '.*'" "$ROOT/server/README.md" |
    sed 's|ADDRESS|postgresql://game@db.example/game|; s|NAME|Zoë|')"
echo "Everything is as server/README.md says."
