#!/usr/bin/env bash
# Replaces a stage by one that make_stages proposes, and checks the whole list with it.
set -e
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
proposal=$(build/development/make_stages 101 101)
cp -r assets/levels "$folder"
sed -i "/^101 /c$proposal" "$folder"/levels/*.txt
grep -hxF "$proposal" "$folder"/levels/*.txt
build/release/tools/stages/pack_stages "$folder/levels" "$folder/packed"
build/development/check_stages "$folder/packed"
