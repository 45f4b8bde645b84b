#!/usr/bin/env bash
# documents.sh FOLDER BUILD VERSION: writes what the packages contain besides the programs and their files: the version
# of this build, manual pages made from --help, and the latest changes.
set -euo pipefail
folder=$1 build=$(cd "$2" && pwd) source=$(dirname "$0")/../.. version=$3-$(date -u +%Y%m%d.%H%M%S)
mkdir -p "$folder"
echo "$version" >"$folder/version"

manual() {
    ln -sfn "$build/$2" "$folder/$1"
    help2man --no-info --section=6 --name="$3" --version-string="$version" "$folder/$1" | gzip -9n >"$folder/$1.6.gz"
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
} | gzip -9n >"$folder/changelog.Debian.gz"
