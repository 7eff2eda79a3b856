#!/bin/sh
# draw.sh <scale> <source.svg> <picture.png> [key=value]...
# Draws an SVG after replacing every {key} in it. A value that starts with @ names another SVG file: the
# whole picture is put in the place of the key.
set -e
scale=$1 source=$2 picture=$3
shift 3

awk '
function text_of(file,    line, all, state) {
    while ((state = (getline line < file)) > 0) all = all line "\n"
    if (state < 0) { print "draw.sh: cannot read " file > "/dev/stderr"; exit 1 }
    close(file)
    return all
}
BEGIN {
    picture = text_of(ARGV[1])
    for (i = 2; i < ARGC; ++i) {
        split_at = index(ARGV[i], "=")
        key = "{" substr(ARGV[i], 1, split_at - 1) "}"
        value = substr(ARGV[i], split_at + 1)
        if (value ~ /^@/) value = text_of(substr(value, 2))
        done = ""
        while (at = index(picture, key)) {
            done = done substr(picture, 1, at - 1) value
            picture = substr(picture, at + length(key))
        }
        picture = done picture
    }
    if (match(picture, /\{[a-z0-9]+\}/)) {
        print "draw.sh: " ARGV[1] " wants a value for " substr(picture, RSTART, RLENGTH) > "/dev/stderr"
        exit 1
    }
    printf "%s", picture
}' "$source" "$@" | rsvg-convert --zoom "$scale" --output "$picture"
