#!/usr/bin/env bash
# The edition for a store starts, and offers the public boards on its arcade floor.
set -eu
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
trap 'tail -n 5 "$folder/answers"' ERR

"$BUILD/quorvale_store" --drive --user "$folder/user" >"$folder/answers" <<<$'open\nwait 0.5\ntree'
grep -q '"text":"BOARDS"' "$folder/answers"
