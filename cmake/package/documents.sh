#!/usr/bin/env bash
# documents.sh FOLDER BUILD VERSION: writes what the packages contain besides the programs and their files: the version
# of this build, manual pages made from --help, and the latest changes.
set -euo pipefail
folder=$1 build=$(cd "$2" && pwd) source=$(cd "$(dirname "$0")/../.." && pwd) version=$3-$(date -u +%Y%m%d.%H%M%S)
mkdir -p "$folder"
cd "$folder"   # help2man can't run programs in a folder such as "Bob's games"
echo "$version" >version

manual() {
    ln -sfn "$build/$2" "$1" || return 0   # the file system has no links
    help2man --no-info --section=6 --name="$3" --version-string="$version" "./$1" | gzip -9n >"$1.6.gz"
}
if command -v help2man >/dev/null; then
    manual veldaria game "puzzle of sliding and merging buildings"
    manual veldaria-server server "server for matches of Veldaria"
fi

{
    echo "veldaria ($version) stable; urgency=medium"
    echo
    git -C "$source" log -n 50 --format='%w(78,2,4)* %s' 2>/dev/null || echo "  * Built without the list of changes."
    echo
    echo " -- Veldaria <packages@veldaria.example>  $(date -uR)"
} | gzip -9n >changelog.Debian.gz
