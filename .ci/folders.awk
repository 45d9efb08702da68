# Checks the includes of all sources against the order of folders in docs/architecture.md:
#     awk -f .ci/folders.awk docs/architecture.md $(git ls-files 'src/*.h' 'src/*.cpp')
# A row must name every folder of a wing. A folder may include itself and those before it. Files directly in the wing
# may include all its folders.

FILENAME == ARGV[1] {
    if (FNR == 1) inTable = 0
    if (/^\| wing \| its folders in their order/) { inTable = 1; next }
    if (!/^\|/) inTable = 0
    if (inTable && split($0, cells, " *\\| *") && cells[2] ~ /^`/) {
        gsub(/`/, "", cells[2])
        parents[cells[2]]
        count = split(cells[3], names, ", ")
        for (i = 1; i <= count; ++i) place[cells[2] "/" names[i]] = i
    }
    next
}

# The place of a file's folder in the row of `parent`, or 0 for a file directly in `parent`.
function Place(file, parent,    rest) {
    rest = substr(file, length(parent) + 2)
    if (rest !~ /\//) return 0
    sub(/\/.*/, "", rest)
    if (!((parent "/" rest) in place)) {
        print file ": docs/architecture.md does not name the folder " parent "/" rest
        place[parent "/" rest] = 0
        failed = 1
    }
    return place[parent "/" rest]
}

/^#include "/ {
    split($0, quoted, "\"")
    file = substr(FILENAME, 5)
    for (parent in parents) {
        if (index(file, parent "/") != 1 || index(quoted[2], parent "/") != 1) continue
        own = Place(file, parent)
        if (own && Place(quoted[2], parent) > own) {
            print FILENAME ":" FNR ": " quoted[2] " lies behind this folder"
            failed = 1
        }
    }
}

END { exit failed }
