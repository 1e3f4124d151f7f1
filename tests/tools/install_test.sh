#!/usr/bin/env bash
# ./play installs what is missing, shows on a terminal that it goes on, and obeys Ctrl-C. Here it does so in a small tree
# whose app says whether ccache is left out; it takes whoever runs this for a normal user, and sudo, apt-get, dpkg-query and
# npm are scripts: nothing here may ask for a password.
set -eu
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"
unset BUILD BUILT CCACHE_DISABLE
export CCACHE_DIR=$folder/cache

mkdir -p tools cmake bin
cp "$ROOT"/{play,CMakePresets.json,package-lock.json} .
cp "$ROOT/tools/ready" tools
cp "$ROOT/cmake/Typefaces.cmake" cmake
cat >CMakeLists.txt <<'CMAKE'
cmake_minimum_required(VERSION 3.25)
project(Small NONE)
include(cmake/Typefaces.cmake)
add_custom_command(OUTPUT quorvale COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_SOURCE_DIR}/app quorvale DEPENDS typefaces)
add_custom_target(app ALL DEPENDS quorvale)
CMAKE
cat >app <<'SH'
#!/bin/sh
echo "plays ${CCACHE_DISABLE-with ccache}"
SH
cat >bin/dpkg-query <<'SH'
#!/bin/sh
cat installed 2>/dev/null
SH
cat >bin/id <<'SH'
#!/bin/sh
echo 1000
SH
cat >bin/sudo <<'SH'
#!/bin/sh
echo 'sudo asks' >&2
[ ! -e stranger ] && exec "$@"
SH
cat >bin/apt-get <<'SH'
#!/bin/bash
trap '' INT  # as while it installs
if [ -e taken ]; then
	rm taken
	echo 'E: Could not get lock /var/lib/dpkg/lock' >&2
	exit 100
fi
echo "$1 begins"
sleep 0.5
[ "$1" = update ] || printf '%s installed\n' "$@" >installed
echo "$1 ends"
SH
cat >bin/npm <<SH
#!/bin/sh
cp -r "$ROOT/node_modules" .
SH
chmod +x app bin/*
export PATH=$folder/bin:$PATH

# Whoever presses Ctrl-C while packages are installed doesn't wait for the build as well.
python3 - <<'PY'
import os, pty
play, terminal = pty.fork()
if not play: os.execv('./play', ['./play'])
said = b''
try:
	while b'install begins' not in said: said += os.read(terminal, 1000)
	os.write(terminal, b'\3')
	while more := os.read(terminal, 1000): said += more
except OSError: pass  # it closed the terminal
assert said.count(b'sudo asks') == 1 and b'update begins' in said and b'Stops after this: install ends' in said and b'plays' not in said, said
assert os.waitstatus_to_exitcode(os.waitpid(play, 0)[1]) == 130
PY

rm installed
touch stranger
./play 2>said && exit 1
grep -q 'only root can install what is missing: apt-get install .* cmake ' said
rm stranger

touch taken
[ "$(./play 2>said)" = 'plays with ccache' ]
grep -q 'another installation is at work, waiting for it to end' said
for lost in node_modules node_modules/@fontsource-variable; do
	rm -r "$lost" build/assets
	./play >/dev/null
	[ -e "$lost" ]
done
[ "$(CCACHE_DIR=/proc/none ./play)" = 'plays 1' ]
