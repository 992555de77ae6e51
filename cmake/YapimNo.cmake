# Writes the build number, the number of commits, into DOSYA; "0" outside a checkout. An unchanged file keeps
# its time, so that nothing is compiled for it.
cmake_minimum_required(VERSION 3.25)

execute_process(COMMAND git rev-list --count HEAD WORKING_DIRECTORY "${KLASOR}"
    OUTPUT_VARIABLE yapimNo OUTPUT_STRIP_TRAILING_WHITESPACE RESULT_VARIABLE sonuc ERROR_QUIET)
if(NOT sonuc EQUAL 0)
    set(yapimNo 0)
endif()
file(CONFIGURE OUTPUT "${DOSYA}" CONTENT "#define KOVENAR_YAPIM_NO \"@yapimNo@\"\n" @ONLY)
