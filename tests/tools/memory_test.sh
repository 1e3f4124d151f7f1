#!/usr/bin/env bash
# Whoever opens a game once more and comes home again holds no more memory than before. The first visit doesn't count:
# drivers keep what they had for a while.
set -eu
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"

visit() {  # and some frames at home, as drivers are slow to let go
	printf '%s\n' "open $1" 'shot a.png' 'wait 2' 'shot a.png' 'open lobby'
	for _ in {1..8}; do printf '%s\n' 'wait 0.1' 'shot a.png'; done
	echo 'get memory'
}

GAMES=(main jar tall_order vuzaredadarod words the_dig the_city picnic)
for game in "${GAMES[@]}"; do visit "$game"; visit "$game"; visit "$game"; done |
	"$ROOT/tools/drive" --user "$folder/user" --draw --size 135x300 | sed -n 's/.*"gpu":\([0-9]*\),"held":\([0-9]*\).*/\1 \2/p' >held

python3 - "${GAMES[@]}" <<'PYTHON'
import sys
MOST = (4_000_000, 8_000_000)  # another prize; and a driver without a GPU keeps now more, now less
held = [tuple(map(int, line.split())) for line in open("held")]
assert len(held) == 3 * (len(sys.argv) - 1), held
grown = {game: (before, after) for game, before, after in zip(sys.argv[1:], held[1::3], held[2::3]) if any(b > a + most for a, b, most in zip(before, after, MOST))}
sys.exit(f"bytes on the GPU and in main memory, before a visit and after it: {grown}" if grown else 0)
PYTHON
