#!/usr/bin/env bash
# Checks that everything in `backticks` in a README exists, so that moved files and renamed functions are noticed.
#   a path        must be the end of a path in this checkout, or relative to the README. NAME, ID: any name
#   A::B          B must occur in the files of class A; also checked in code examples if the class exists
#   --OPTION      must occur in the sources; the scene after --scene must exist
#   another name  must occur in the sources; in a table row that begins with a path, in one of the row's paths
#   CODE          stands for each country of game/records/Countries.h, {code} for the same in lower case,
#                 CHARACTER for each character of Chars.h, PACK for each pack of assets/scenes/first.json. So a
#                 checklist for additions reports the file in which a new one is missing
# A table of folders ("| folder |") must list all folders next to its README, and the root README must list all layers
# of game/ in layers.txt.
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

folders=(assets cmake engine game server tests tools)   # the others are the developer's own
{ find . -maxdepth 1 -type f -printf '%P\n' && find "${folders[@]}"; } |
awk -v sources="${folders[*]} check play CMakeLists.txt" '
    function isPath(name) {
        return name ~ /^[.A-Za-z][-A-Za-z0-9_.*\/]*$/ && (name ~ /\.(cpp|h|json|sh|txt|csv|md|glsl)$/ ||
                                                          name ~ /\/$/ || name ~ /[^.]\/[-A-Za-z0-9_*]+$/)
    }
    # Finds a path relative to the README, or the end of any path. Classes and templates need no ".h" or ".json".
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

    function checkExample(text,   parts) {
        for (; match(text, /[A-Z][A-Za-z_0-9]*::[A-Za-z_0-9]+/); text = substr(text, RSTART + RLENGTH)) {
            split(substr(text, RSTART, RLENGTH), parts, "::")
            if (classFiles(parts[1]) != "") checkMember(parts[1], parts[2])
        }
    }
    function checkOptions(text,   option, scene) {
        for (; match(text, /--[a-z][-a-z_]+/); text = substr(text, RSTART + RLENGTH)) {
            option = substr(text, RSTART, RLENGTH)
            if (!holds(sources, option)) complain("no option " option)
            scene = substr(text, RSTART + RLENGTH + 1)
            sub(/[^A-Za-z_].*/, "", scene)
            if (option == "--scene" && scene != "" && found("scenes/" scene ".json", "") == "") complain("no scene " scene)
        }
    }
    function checkFolders(table, beside,   path, name) {
        for (path in isFolder) {
            if (substr(path, 1, length(beside)) != beside) continue
            name = substr(path, length(beside) + 1)
            if (name ~ /^[A-Za-z]+$/ && !index(table, "`" name "/`")) complain("the table of folders lacks " name "/")
        }
    }

    # Expands CODE, CHARACTER and PACK to all their values. Returns the number of values, 0 for any other text.
    function each(text, forms,   kind, names, count, n) {
        kind = text ~ /CODE([^A-Z]|$)|\{code\}/ ? "CODE" : match(text, /CHARACTER|PACK/) ? substr(text, RSTART, RLENGTH) : ""
        count = kind == "" ? 0 : split(all[kind], names, " ")
        for (n = 1; n <= count; ++n) {
            forms[n] = text
            gsub(kind, names[n], forms[n])
            gsub(/\{code\}/, tolower(names[n]), forms[n])
        }
        return count
    }
    function collect(kind, file, pattern,   text) {
        while ((getline text < file) > 0)
            if (match(text, pattern)) {
                text = substr(text, RSTART, RLENGTH)
                gsub(/.*[ {]"|"[,;]$/, "", text)
                all[kind] = all[kind] " " text
            }
        close(file)
    }

    # Collects the paths of a line first, because a name may precede the file that contains it.
    function read(file, beside,   text, isCode, pieces, count, k, n, word, parts, places, forms, formCount, table) {
        readme = file
        for (line = 1; (getline text < file) > 0; ++line) {
            checkOptions(text)
            if (text ~ /^```/) isCode = !isCode
            if (isCode) {
                checkExample(text)
                continue
            }
            if (text ~ /^\| folder \|/) table = text
            else if (table != "" && text ~ /^\|/) table = table text
            else if (table != "") {
                checkFolders(table, beside)
                table = ""
            }
            places = ""
            count = split(text, pieces, "`")
            for (k = 2; k <= count; k += 2) {
                word = pieces[k]
                formCount = each(word, forms)
                if (formCount > 0) {
                    if (!isPath(forms[1])) continue
                    for (n = 1; n <= formCount; ++n) places = places " " checkPath(forms[n], beside)
                    pieces[k] = forms[1]
                    continue
                }
                gsub(/[A-Z]*(NAME|ID|VIEW)|\{[^}]*\}/, "*", word)
                sub(/^\.\//, "", word)
                sub(/[ (].*/, "", word)
                pieces[k] = word
                if (word ~ /^build\/(development|release)\/[a-z_]/) checkProgram(substr(word, match(word, /[^\/]*$/)))
                else if (word !~ /^build\// && isPath(word)) places = places " " checkPath(word, beside)
            }
            if (text !~ /^\| `/ || !isPath(pieces[2]) || places ~ /^ *$/) places = sources
            for (k = 2; k <= count; k += 2) {
                word = pieces[k]
                formCount = each(word, forms)
                for (n = 1; n <= formCount; ++n) {
                    if (!holds(places, forms[n])) complain(forms[n] " isn\047t in " (places == sources ? "the sources" : places))
                }
                if (formCount > 0) continue
                if (word ~ /^[A-Za-z_0-9]+::[A-Za-z_0-9]+$/) {
                    split(word, parts, "::")
                    checkMember(parts[1], parts[2])
                } else if (word ~ /^_?[A-Za-z][a-z0-9]*[A-Z_][A-Za-z0-9_]*$/ && !holds(places, word))
                    complain(word " isn\047t in " (places == sources ? "the sources" : places))
            }
        }
        close(file)
    }
    function checkLayers(   text, names, count, n, path, folders, told) {
        while ((getline text < "tools/layers.txt") > 0) {
            count = text ~ /^#/ ? 0 : split(text, names, " ")
            for (n = 1; n <= count; ++n) folders[names[n]] = 1
        }
        for (path in isThere) if (path ~ /^game\/[a-z]+$/) folders[path] = 1
        readme = "README.md"
        for (line = 1; (getline text < readme) > 0 && text !~ /layers[.]txt/; ++line) told = told text
        for (path in folders)
            if (sub(/^game\//, "", path) && !index(told, "`" path "/`") && !index(told, "`" path "`"))
                complain("the table of layers lacks " path "/")
    }
    {
        isThere[$0] = 1
        if (match($0, /.*\//)) isFolder[substr($0, 1, RLENGTH - 1)] = 1
        if ($0 ~ /(^|\/)README[.]md$/) readmes[++readmeCount] = $0
    }
    END {
        collect("CODE", "game/records/Countries.h", "^ *[{]\"[A-Z][A-Z]\",")
        collect("CHARACTER", "game/records/Chars.h", "= \"c[0-9]+\";")
        collect("PACK", "assets/scenes/first.json", "\"productIdentifier\": \"[A-Za-z0-9_]+\",")
        for (n = 1; n <= readmeCount; ++n) {
            folder = readmes[n]
            sub(/[^\/]*$/, "", folder)
            read(readmes[n], folder)
        }
        checkLayers()
        exit bad
    }' >&2
