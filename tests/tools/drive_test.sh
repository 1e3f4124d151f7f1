#!/usr/bin/env bash
# The app starts, runs and is seen, by way of the tool that people use.
set -eu
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
trap 'tail -n 5 answers' ERR
cd "$folder"

drive() { "$ROOT/tools/drive" --user "$folder/user" "$@"; }

drive --draw --size 540x1200 >answers <<'COMMANDS'
open
wait 0.5
tree
shot start.png
COMMANDS
grep -q '"text":"COIN PUSHER"' answers
[ "$(head -c 8 start.png | od -An -tx1 | tr -d ' \n')" = 89504e470d0a1a0a ]
[ "$(tail -n 1 answers)" = ok ]

# A command that fails is told, and the exit status says so; the rest is carried out.
if drive >answers <<<$'open nowhere\nopen'; then exit 1; fi
[ "$(cat answers)" = $'error: no scene nowhere\nok' ]
