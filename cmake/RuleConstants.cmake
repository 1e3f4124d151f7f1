# rule_constants(src_jar src/jar/jar_ladder.h ...): lists the constants of these headers for
# engine/base/constants.h, in every program that links the library. Paths count from the project's
# root; PATH=NAME gives a module another name than its path.

find_package(Python3 REQUIRED COMPONENTS Interpreter)

function(rule_constants target)
	set(table ${CMAKE_BINARY_DIR}/constants/${target}.cpp)
	set(headers ${ARGN})
	list(TRANSFORM headers REPLACE "=.*" "")
	list(TRANSFORM headers PREPEND ${CMAKE_SOURCE_DIR}/)
	add_custom_command(
		OUTPUT ${table}
		COMMAND Python3::Interpreter tools/constants ${target} ${table} ${ARGN}
		WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
		DEPENDS ${headers} ${CMAKE_SOURCE_DIR}/tools/constants
		VERBATIM)
	target_sources(${target} PRIVATE ${table})
	# Nobody calls the table by name, and linkers leave out what nobody calls. Programs with the property
	# NO_RULES are better off without it, and without all the code that it names.
	target_link_options(${target} INTERFACE
		$<$<NOT:$<BOOL:$<TARGET_PROPERTY:NO_RULES>>>:LINKER:--undefined=rule_constants_${target}>)
endfunction()
