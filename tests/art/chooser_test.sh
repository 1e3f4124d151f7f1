#!/usr/bin/env bash
# A computer that can't photograph the machines says so and leaves the pictures that are there.
set -eu
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
mkdir "$folder/chooser"
echo kept >"$folder/chooser/pusher.webp"
said=$(__EGL_VENDOR_LIBRARY_DIRS="$folder" "$BUILD/art/art_chooser" "$folder" "$ROOT/art" 2>&1) && { echo "it claims to have painted"; exit 1; }
[[ "$said" == *"Nothing here can photograph the machines"* ]] || { echo "it said: $said"; exit 1; }
[ "$(cat "$folder/chooser/pusher.webp")" = kept ] || { echo "the picture is gone"; exit 1; }
