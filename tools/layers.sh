#!/usr/bin/env bash
# Names every file that includes a layer above its own; the layers stand in layers.txt.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

find engine game -name '*.h' -o -name '*.cpp' 2>/dev/null | sort | xargs -d '\n' awk '
    function layer(path) {   # the longest folder that fits
        while (path != "" && !(path in level)) if (!sub(/\/[^\/]*$/, "", path)) path = ""
        return path == "" ? 0 : level[path]
    }
    BEGIN {
        while ((getline line < "tools/layers.txt") > 0) {
            if (line ~ /^#/) continue
            if (line !~ /^ /) ++count
            folders = split(line, names, " ")
            for (i = 1; i <= folders; ++i) level[names[i]] = count
        }
    }
    FNR == 1 {
        own = layer(FILENAME)
        # The sources of the session may call windowless neighbours by name.
        isSession = FILENAME ~ /^game\/(core|data)\/.*\.cpp$/ && own > level["engine/widgets"]
    }
    /^[ \t]*#[ \t]*include[ \t]*"(engine|game)\// {
        split($0, parts, "\"")
        above = layer(parts[2]) > own && !(isSession && layer(parts[2]) == level["game"] && parts[2] !~ /^game\/ui\//)
        if (above || (FILENAME ~ /^engine\// && parts[2] ~ /^game\//)) {
            print FILENAME ":" FNR ": includes " parts[2]
            bad = 1
        }
    }
    END { exit bad }' >&2
