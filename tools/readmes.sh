#!/usr/bin/env bash
# Names whatever a README says in `backticks` and that isn't where it says. So a file can't move, nor a function
# get another name, without the README that leads there.
#   a path        is the end of one in this checkout, or leads on from the README's folder. NAME, ID, CODE: any
#   A::B          B is a word in the files of the class A
#   another name  is a word in the sources; in a row that begins with a path, in one of the places that the row names
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

folders=(assets cmake engine game server tests tools)
find . -path ./build -prune -o -path ./.git -prune -o -printf '%P\n' |
awk -v sources="${folders[*]} check play CMakeLists.txt" '
    function isPath(name) {
        return name ~ /^[.A-Za-z][-A-Za-z0-9_.*\/]*$/ && (name ~ /\.(cpp|h|json|sh|txt|csv|md|glsl)$/ ||
                                                          name ~ /\/$/ || name ~ /[^.]\/[-A-Za-z0-9_*]+$/)
    }
    # A name from beside the README, or the end of any path; a class or template needs no ".h" or ".json".
    function found(name, beside,   path, pattern) {
        sub(/\/$/, "", name)
        path = beside name
        while (sub(/[^\/]+\/\.\.\//, "", path)) {}
        if (path in isThere) return path
        pattern = name
        gsub(/[.]/, "[.]", pattern)
        gsub(/[*]/, "[^/]*", pattern)
        pattern = "(^|/)" pattern "([.](h|json))?$"
        for (path in isThere) if (path ~ pattern) return path
        return ""
    }
    function holds(place, word,   command, isFound) {
        if ((place, word) in known) return known[place, word]
        command = "grep -rqwF --exclude=README.md -e \047" word "\047 " place
        isFound = system(command) == 0
        return known[place, word] = isFound
    }
    function classFiles(class,   path, list) {
        if (class in filesOf) return filesOf[class]
        for (path in isThere) if (path ~ "/" class "[A-Za-z_]*[.](h|cpp)$") list = list " " path
        return filesOf[class] = list
    }
    function complain(what) { print readme ":" line ": " what; bad = 1 }

    function checkPath(name, beside,   place) {
        place = found(name, beside)
        if (place == "") complain("no such file or folder: " name)
        return name ~ /\*/ ? "" : place
    }
    function checkMember(class, member) {
        if (classFiles(class) == "") complain("no class " class)
        else if (!holds(classFiles(class), member)) complain(class " has no " member)
    }
    function checkProgram(name) {
        if (!holds("cmake tools", name)) complain("no program " name)
    }

    # Paths first: a name may come before the file that holds it.
    function read(file, beside,   text, isCode, pieces, count, k, word, parts, places) {
        readme = file
        for (line = 1; (getline text < file) > 0; ++line) {
            if (text ~ /^```/) isCode = !isCode
            if (isCode) continue
            places = ""
            count = split(text, pieces, "`")
            for (k = 2; k <= count; k += 2) {
                word = pieces[k]
                gsub(/[A-Z]*(NAME|ID|CODE|VIEW)|\{[^}]*\}/, "*", word)
                sub(/^\.\//, "", word)
                sub(/[ (].*/, "", word)
                pieces[k] = word
                if (word ~ /^build\/(development|release)\/[a-z_]/) checkProgram(substr(word, match(word, /[^\/]*$/)))
                else if (word !~ /^build\// && isPath(word)) places = places " " checkPath(word, beside)
            }
            if (text !~ /^\| `/ || !isPath(pieces[2]) || places ~ /^ *$/) places = sources
            for (k = 2; k <= count; k += 2) {
                word = pieces[k]
                if (word ~ /^[A-Za-z_0-9]+::[A-Za-z_0-9]+$/) {
                    split(word, parts, "::")
                    checkMember(parts[1], parts[2])
                } else if (word ~ /^_?[A-Za-z][a-z0-9]*[A-Z_][A-Za-z0-9_]*$/ && !holds(places, word))
                    complain(word " isn\047t in " (places == sources ? "the sources" : places))
            }
        }
        close(file)
    }
    {
        isThere[$0] = 1
        if ($0 ~ /(^|\/)README[.]md$/) readmes[++readmeCount] = $0
    }
    END {
        for (n = 1; n <= readmeCount; ++n) {
            folder = readmes[n]
            sub(/[^\/]*$/, "", folder)
            read(readmes[n], folder)
        }
        exit bad
    }' >&2
