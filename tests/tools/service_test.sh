#!/usr/bin/env bash
# The stand-in for the services takes orders as arguments and as lines, and knows the next time what it
# was told.
set -eu
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"

service() { "$ROOT/tools/service" --port 0 --file kept.json "$@" | tail -n 1; }

sums='{"coins":14,"count":2,"rounds":3}'
[ "$(service 'run Ada pegs 1 5' <<<$'run Ada pegs 2 9\nsums Ada\nquit')" = "$sums" ]
[ "$(service <<<$'sums Ada\nquit')" = "$sums" ]
