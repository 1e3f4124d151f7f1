# The tree is a house of rooms (folders). Each is a library of its own that sees only the rooms
# it names, so that an include against the borders does not compile.

find_program(CCACHE ccache)
if(CCACHE)
	set(CMAKE_CXX_COMPILER_LAUNCHER ${CCACHE})
endif()
find_program(MOLD mold)
if(MOLD)
	add_link_options(-fuse-ld=mold)
endif()

# Equal seeds must give equal tables on every phone: no shortcuts in the arithmetic.
add_compile_options(-Wall -Wextra -Wno-missing-field-initializers -ffp-contract=off -fno-fast-math)
add_compile_definitions(GLM_FORCE_CTOR_INIT)

option(SANITIZE "Build with the address and undefined-behaviour sanitizers" OFF)
if(SANITIZE)
	add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer -O1)
	add_link_options(-fsanitize=address,undefined)
endif()

# Each room offers its own headers by way of a folder that holds nothing but a link to it:
# "engine/base/value.h" is only found by who uses engine/base.
function(room name)
	cmake_parse_arguments(ROOM "" "" "USES;LIBRARIES" ${ARGN})
	file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_CURRENT_SOURCE_DIR}/*.cpp)
	string(REPLACE "/" "_" target ${name})
	set(door ${CMAKE_BINARY_DIR}/doors/${target})
	get_filename_component(parent ${door}/${name} DIRECTORY)
	file(MAKE_DIRECTORY ${parent})
	file(CREATE_LINK ${CMAKE_CURRENT_SOURCE_DIR} ${door}/${name} SYMBOLIC)
	if(sources)
		add_library(${target} STATIC ${sources})
		set(scope PUBLIC)
	else()
		add_library(${target} INTERFACE)
		set(scope INTERFACE)
	endif()
	target_include_directories(${target} ${scope} ${door})
	foreach(used ${ROOM_USES})
		string(REPLACE "/" "_" used ${used})
		target_link_libraries(${target} ${scope} ${used})
	endforeach()
	if(sources AND ROOM_LIBRARIES)
		target_link_libraries(${target} PRIVATE ${ROOM_LIBRARIES})
	endif()
endfunction()
