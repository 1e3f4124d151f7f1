# The typefaces come from npm, pinned by package-lock.json. Their files and licences lie beside
# each other under assets/ui/ of the build.
set(npm ${CMAKE_SOURCE_DIR}/node_modules)
set(lock ${CMAKE_SOURCE_DIR}/package-lock.json)

function(typeface_file name from)
	set(to ${CMAKE_BINARY_DIR}/assets/ui/${name})
	add_custom_command(OUTPUT ${to} COMMAND ${CMAKE_COMMAND} -E copy ${from} ${to} DEPENDS ${from} VERBATIM)
	set_property(GLOBAL APPEND PROPERTY TYPEFACE_FILES ${to})
endfunction()

# Who deletes its source gets it back with the next build.
function(npm_typeface_file name from)
	typeface_file(${name} ${npm}/${from})
	set_property(GLOBAL APPEND PROPERTY NPM_FILES ${npm}/${from})
	set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${npm}/${from})
endfunction()

set(bungee @expo-google-fonts/bungee)
set(fredoka @fontsource-variable/fredoka)
set(dejavu /usr/share/fonts/truetype/dejavu)
npm_typeface_file(Bungee-Regular.ttf ${bungee}/400Regular/Bungee_400Regular.ttf)
npm_typeface_file(Bungee-licence.txt ${bungee}/LICENSE_FONT)
npm_typeface_file(Fredoka.woff2 ${fredoka}/files/fredoka-latin-wght-normal.woff2)
npm_typeface_file(Fredoka-more.woff2 ${fredoka}/files/fredoka-latin-ext-wght-normal.woff2)
npm_typeface_file(Fredoka-licence.txt ${fredoka}/LICENSE)
typeface_file(DejaVuSans.ttf ${dejavu}/DejaVuSans.ttf)
typeface_file(DejaVuSans-Bold.ttf ${dejavu}/DejaVuSans-Bold.ttf)
typeface_file(DejaVu-licence.txt /usr/share/doc/fonts-dejavu-core/copyright)

# Whether all are there, from the present list.
function(npm_is_done answer)
	set(${answer} OFF PARENT_SCOPE)
	if(${lock} IS_NEWER_THAN ${npm}/.package-lock.json)  # true as well where nothing is installed yet
		return()
	endif()
	get_property(files GLOBAL PROPERTY NPM_FILES)
	foreach(file ${files})
		if(NOT EXISTS ${file})
			return()
		endif()
	endforeach()
	set(${answer} ON PARENT_SCOPE)
endfunction()

function(install_typefaces)
	npm_is_done(done)
	if(done)
		return()
	endif()
	# Several build folders may be set up at once. The lock is the tree's own: in a place for all, it would be that
	# of whoever builds first on this machine.
	file(LOCK ${npm}.lock TIMEOUT 600)
	npm_is_done(done)
	if(NOT done)
		# Its cache lies here, as not everybody has a home that can be written to.
		execute_process(COMMAND npm ci --no-audit --no-fund --fetch-retry-mintimeout=1000 --fetch-retry-maxtimeout=5000
			--cache ${CMAKE_BINARY_DIR}/npm WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} RESULT_VARIABLE failed)
		if(failed)
			message(FATAL_ERROR "The typefaces come from npm's registry and could not be installed. Is there a network?")
		endif()
		file(TOUCH ${npm}/.package-lock.json)
	endif()
	file(LOCK ${npm}.lock RELEASE)
endfunction()
install_typefaces()

get_property(files GLOBAL PROPERTY TYPEFACE_FILES)
add_custom_target(typefaces DEPENDS ${files})
