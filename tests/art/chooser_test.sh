#!/usr/bin/env bash
# A computer that can't photograph the machines still builds the app: it says so and leaves no pictures.
set -eu
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
mkdir "$folder/chooser"
said=$(__EGL_VENDOR_LIBRARY_DIRS="$folder" "$BUILD/art/art_chooser" "$folder" "$ROOT/art" 2>&1)
[[ "$said" == *"No pictures of the machines"* ]] || { echo "it said: $said"; exit 1; }
[ -z "$(ls "$folder/chooser")" ] || { echo "there are pictures"; exit 1; }
