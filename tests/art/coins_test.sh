#!/usr/bin/env bash
# The baker of the coins' atlas, by hand: what it refuses, and that no file changes unless all can.
set -u
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
mkdir "$folder/coins"

# bake STATUS WORDS ARGUMENTS: ends with that status and says these words.
bake() {
	local status=$1 words=$2
	shift 2
	said=$("$BUILD/art/art_coins" "$folder" "$ROOT/art" "$@" 2>&1)
	if [ $? != "$status" ] || [[ "$said" != *"$words"* ]]; then
		echo "coins $*: wanted '$words' and status $status, got: $said"
		exit 1
	fi
}

bake 1 "BAKE_FAIL tiles= wants numbers and ranges, like tiles=6,9-12" tiles=x
bake 1 "BAKE_FAIL tiles= wants numbers and ranges" tiles=12-9
bake 1 "BAKE_FAIL tiles= needs the whole atlas in assets/coins/ first" tiles=3

# Painted anew into what the build baked, a tile comes out the same.
cp "$BUILD"/assets/coins/*.png "$folder/coins/"
bake 0 $'tile 6\ntile 32\ntile 33\nBAKE_DONE' tiles=32-33,6,z "proof=$folder/proofs/proof.png"
[ -s "$folder/proofs/proof.png" ] || { echo "no proof"; exit 1; }
for picture in albedo normal surface; do cmp "$folder/coins/$picture.png" "$BUILD/assets/coins/$picture.png" || exit 1; done

mkdir -p "$folder/coins/normal.png.new/in_the_way"
touch -d 2000-01-01 "$folder"/coins/*.png
bake 1 "BAKE_FAIL cannot write $folder/coins/normal.png" tiles=0
[ -z "$(find "$folder/coins" -name '*.png' -newermt 2001-01-01)" ] || { echo "some files were replaced, others not"; exit 1; }
