# Runs a painter, or takes what it painted before, maybe for another build folder. Pictures count as
# the same when the painter's own sources and all that it reads are: work on the engine below does
# not cost minutes each time. Should that ever change a picture, delete ~/.cache/quorvale.
#
#	cmake -D PAINTER=program -D ASSETS=folder -D ART=folder -D FILES=a,b -D READS=c,d -P Kept.cmake
#
# FILES are the pictures, READS are files and folders. Who wants rough pictures fast sets
# PAINT_QUALITY (see art/paint/film.h); those are not kept.
string(REPLACE "," ";" FILES "${FILES}")
string(REPLACE "," ";" READS "${READS}")

function(paint)
	execute_process(COMMAND ${PAINTER} ${ASSETS} ${ART} COMMAND_ERROR_IS_FATAL ANY)
endfunction()

if(DEFINED ENV{PAINT_QUALITY} OR NOT DEFINED ENV{HOME})
	paint()
	return()
endif()

foreach(read ${READS})
	set(files ${read})
	if(IS_DIRECTORY ${read})
		file(GLOB files ${read}/*)
	endif()
	foreach(file ${files})
		file(SHA256 ${file} hash)
		string(APPEND hashes ${hash})
	endforeach()
endforeach()
string(SHA256 key "${hashes}")
get_filename_component(name ${PAINTER} NAME)
set(kept $ENV{HOME}/.cache/quorvale/${name})
file(MAKE_DIRECTORY ${kept})
# Several builds may want the same pictures at once: one paints, the others wait for it.
file(LOCK ${kept}.lock TIMEOUT 7200)
if(NOT EXISTS ${kept}/${key})
	paint()
	file(GLOB old ${kept}/*)
	list(LENGTH old count)
	if(count GREATER 12)
		file(REMOVE_RECURSE ${old})
	endif()
	foreach(file ${FILES})
		get_filename_component(folder ${file} DIRECTORY)
		file(COPY ${ASSETS}/${file} DESTINATION ${kept}/new/${folder})
	endforeach()
	file(RENAME ${kept}/new ${kept}/${key})
endif()
foreach(file ${FILES})
	get_filename_component(folder ${file} DIRECTORY)
	file(COPY ${kept}/${key}/${file} DESTINATION ${ASSETS}/${folder})
	file(TOUCH ${ASSETS}/${file})
endforeach()
