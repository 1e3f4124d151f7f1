# The typefaces come from npm, pinned by package-lock.json. Their files and licences lie beside
# each other under assets/ui/ of the build.
set(npm ${CMAKE_SOURCE_DIR}/node_modules)
set(lock ${CMAKE_SOURCE_DIR}/package-lock.json)

function(install_typefaces)
	set(installed ${npm}/.package-lock.json)
	if(NOT ${lock} IS_NEWER_THAN ${installed})  # true as well where nothing is installed yet
		return()
	endif()
	# Several build folders may be set up at once. The lock is the tree's own: in a place for all, it would be that
	# of whoever builds first on this machine.
	file(LOCK ${npm}.lock TIMEOUT 600)
	if(${lock} IS_NEWER_THAN ${installed})
		execute_process(COMMAND npm ci --no-audit --no-fund --fetch-retry-mintimeout=1000 --fetch-retry-maxtimeout=5000
			WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} RESULT_VARIABLE failed)
		if(failed)
			message(FATAL_ERROR "The typefaces come from npm's registry and could not be installed. Is there a network?")
		endif()
		file(TOUCH ${installed})
	endif()
	file(LOCK ${npm}.lock RELEASE)
endfunction()
install_typefaces()

function(typeface_file name from)
	set(to ${CMAKE_BINARY_DIR}/assets/ui/${name})
	add_custom_command(OUTPUT ${to} COMMAND ${CMAKE_COMMAND} -E copy ${from} ${to} DEPENDS ${from} VERBATIM)
	set_property(GLOBAL APPEND PROPERTY TYPEFACE_FILES ${to})
endfunction()

set(bungee ${npm}/@expo-google-fonts/bungee)
set(fredoka ${npm}/@fontsource-variable/fredoka)
set(dejavu /usr/share/fonts/truetype/dejavu)
typeface_file(Bungee-Regular.ttf ${bungee}/400Regular/Bungee_400Regular.ttf)
typeface_file(Bungee-licence.txt ${bungee}/LICENSE_FONT)
typeface_file(Fredoka.woff2 ${fredoka}/files/fredoka-latin-wght-normal.woff2)
typeface_file(Fredoka-more.woff2 ${fredoka}/files/fredoka-latin-ext-wght-normal.woff2)
typeface_file(Fredoka-licence.txt ${fredoka}/LICENSE)
typeface_file(DejaVuSans.ttf ${dejavu}/DejaVuSans.ttf)
typeface_file(DejaVuSans-Bold.ttf ${dejavu}/DejaVuSans-Bold.ttf)
typeface_file(DejaVu-licence.txt /usr/share/doc/fonts-dejavu-core/copyright)

get_property(files GLOBAL PROPERTY TYPEFACE_FILES)
add_custom_target(typefaces DEPENDS ${files})
