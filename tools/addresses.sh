# Sourced by play.

# Without those of virtual machines and containers, whose networks exist only on this computer. Docker calls them docker0 or
# br-0123456789ab; br-lan and br-10 lead to other computers.
own_addresses() {
    if command -v ip >/dev/null; then
        ip -o address show up | awk '
            $2 !~ /^(lo|docker|br-............$|veth|podman|cni|lxc|lxdbr|virbr|vbox|vmnet)/ && $4 !~ /^fe80:/ {
                sub("/.*", "", $4); print $4 }'
    else
        hostname -I 2>/dev/null
    fi
}

# Prints how other computers find the server. Without encryption, games only connect to private addresses
# (engine/base/AddressScope.h).
tell_addresses() {
    local address all four=() six=()
    all=$(own_addresses)
    for address in $all; do
        if [[ $address =~ ^(10|192\.168|169\.254|172\.(1[6-9]|2[0-9]|3[01]))\. ]]; then
            four+=("$address")
        elif [[ $address =~ ^f[cd][0-9a-f]{2}: ]]; then
            six+=("[$address]")
        fi
    done
    [ ${#four[@]} != 0 ] || four=("${six[@]}")   # most homes have the shorter ones
    if [ ${#four[@]} != 0 ]; then
        echo "Other computers at home find this one with such a line in ~/.local/share/veldaria/settings.json:"
        printf '    { "server": { "address": "http://%s:7350" } }\n' "${four[@]}"
    elif [ -n "${all// /}" ]; then
        echo "Other computers can't use this server, because this one only has public addresses: $all"
        echo "Connect it to your home network (addresses such as 192.168.1.20), or use a certificate: server/README.md"
    else
        echo "Other computers can't find this one, because it has no network address: connect it to your network first."
    fi
}
