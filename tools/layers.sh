#!/usr/bin/env bash
# Names every file that includes a layer above its own; the layers stand in layers.txt.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

find engine game -name '*.h' -o -name '*.cpp' | sort | xargs -d '\n' awk '
    function layer(path) {   # the longest folder that fits
        while (path != "" && !(path in level)) if (!sub(/\/[^\/]*$/, "", path)) path = ""
        return path == "" ? 0 : level[path]
    }
    BEGIN {
        while ((getline line < "tools/layers.txt") > 0) {
            if (line ~ /^#/ || line == "") continue
            if (line !~ /^ /) ++count
            folders = split(line, names, " ")
            for (i = 1; i <= folders; ++i) level[names[i]] = count
        }
    }
    FNR == 1 { own = layer(FILENAME) }
    /^[ \t]*#[ \t]*include[ \t]*"(engine|game)\// {
        split($0, parts, "\"")
        if (layer(parts[2]) <= own) next
        print FILENAME ":" FNR ": includes " parts[2]
        bad = 1
    }
    END { exit bad }' >&2
