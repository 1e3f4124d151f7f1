#!/usr/bin/env bash
# A tree that was moved or copied after its first build builds and runs what lies there, also by way of a link. Here it is a
# small one around our own scripts, whose app says a word.
set -eu
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
cd "$folder"
unset BUILD BUILT

mkdir -p here/tools
cp "$ROOT"/{play,test,CMakePresets.json} here
cp "$ROOT/tools/ready" here/tools
cat >here/CMakeLists.txt <<'CMAKE'
cmake_minimum_required(VERSION 3.25)
project(Small NONE)
add_custom_command(OUTPUT quorvale COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_SOURCE_DIR}/app quorvale DEPENDS ${CMAKE_SOURCE_DIR}/app)
add_custom_target(app ALL DEPENDS quorvale)
enable_testing()
add_test(NAME Says COMMAND ${CMAKE_BINARY_DIR}/quorvale)
CMAKE
say() {
	printf '#!/bin/sh\necho %s\n' "$2" >"$1/app"
	chmod +x "$1/app"
}

say here one
[ "$(here/play)" = one ]
cp -r here there
say there two
[ "$(there/play)" = two ]
[ "$(here/play)" = one ]

mv here away
say away three
ln -s away/test checked
./checked >answers
say away four
ln -s away/play played
[ "$(./played)" = four ]

# What could not be prepared isn't built from what was there before.
mv away off
say off five
echo 'message(FATAL_ERROR "no network")' >>off/CMakeLists.txt
if off/play >answers 2>&1 || off/play >>answers 2>&1; then exit 1; fi
! grep -q 'four\|five' answers
