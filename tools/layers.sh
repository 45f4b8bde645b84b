#!/usr/bin/env bash
# Checks dependencies. Reports every file that includes a higher layer (see layers.txt), and every dependency cycle
# between classes that isn't listed in circles.txt. A class is a header with its sources: GameControllerMove.cpp belongs
# to GameController.h.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

grep -rnE '^[ \t]*#[ \t]*include[ \t]*"(engine|game|server)/' --include='*.h' --include='*.cpp' engine game server | sort |
awk -F '[:"]' '
    function layer(path) {   # the longest matching folder
        while (path != "" && !(path in level)) if (!sub(/\/[^\/]*$/, "", path)) path = ""
        return path == "" ? 0 : level[path]
    }
    function class(path,   name) {
        name = path
        if (sub(/\.cpp$/, "", name)) while (name !~ /\/$/ && !((name ".h") in isHeader)) sub(/.$/, "", name)
        return name ~ /\/$/ || name == path ? path : name ".h"
    }
    # Finds cycles with the algorithm of Tarjan (strongly connected components).
    function nameOf(path) { sub(/.*\//, "", path); sub(/\.[^.]*$/, "", path); return path }
    function visit(node,   i, to, member, circle) {
        order[node] = low[node] = ++visited
        stack[++top] = node
        isOpen[node] = 1
        for (i = 1; i <= uses[node]; ++i) {
            to = used[node, i]
            if (!(to in order)) visit(to)
            if (isOpen[to] && low[to] < low[node]) low[node] = low[to]
        }
        if (low[node] != order[node]) return
        do {
            member = stack[top--]
            isOpen[member] = 0
            circle = circle " " nameOf(member)
        } while (member != node)
        check(circle)
    }
    function check(circle,   names, count, i, k) {
        count = split(circle, names, " ")
        if (count == 1) return
        for (k = 1; k <= accepted; ++k) {
            for (i = 1; i <= count && index(may[k], " " names[i] " "); ++i) {}
            if (i > count) return
        }
        print "a new circle of classes:" circle
        bad = 1
    }
    BEGIN {
        while ((getline line < "tools/layers.txt") > 0) {
            if (line ~ /^#/ || line == "") continue
            if (line !~ /^ /) ++count
            folders = split(line, names, " ")
            for (i = 1; i <= folders; ++i) level[names[i]] = count
        }
        while ((getline line < "tools/circles.txt") > 0) {
            if (line ~ /^#/ || line == "") continue
            may[++accepted] = " " line " "
            if (split(line, names, " ") > 8) { print "circles.txt: more than 8 classes: " line; bad = 1 }
        }
    }
    {
        from[NR] = $1; to_[NR] = $4
        isHeader[$4] = 1
        if (layer($4) > layer($1) || ($4 ~ /^server\// && $1 !~ /^server\//)) { print $1 ":" $2 ": includes " $4; bad = 1 }
    }
    END {
        for (n = 1; n <= NR; ++n) {
            a = class(from[n]); b = to_[n]
            if (a != b && !((a, b) in isKnown)) { isKnown[a, b] = 1; used[a, ++uses[a]] = b }
        }
        for (n = 1; n <= NR; ++n) if (!(class(from[n]) in order)) visit(class(from[n]))
        exit bad
    }' >&2
