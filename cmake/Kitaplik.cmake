# kovenar_kitaplik(AD BAGLI ...): the folder AD as a static library. Its headers are included as
# "AD/Baslik.h", and only by targets that link AD: each library has an include folder of its own.
function(kovenar_kitaplik ad)
    cmake_parse_arguments(K "" "" "BAGLI" ${ARGN})
    set(klasor "${CMAKE_SOURCE_DIR}/${ad}")
    file(GLOB_RECURSE dosyalar CONFIGURE_DEPENDS "${klasor}/*.cpp" "${klasor}/*.h" "${klasor}/*.qrc")
    list(FILTER dosyalar EXCLUDE REGEX "/(Program|Motor)/")
    add_library(${ad} STATIC ${dosyalar})
    set_target_properties(${ad} PROPERTIES LINKER_LANGUAGE CXX)
    set(basliklar "${CMAKE_BINARY_DIR}/basliklar/${ad}")
    file(MAKE_DIRECTORY "${basliklar}")
    file(CREATE_LINK "${klasor}" "${basliklar}/${ad}" SYMBOLIC)
    target_include_directories(${ad} PUBLIC "${basliklar}")
    target_link_libraries(${ad} PUBLIC ${K_BAGLI})
endfunction()

# kovenar_test(AD KLASOR BAGLI ...): every test file of a folder in one program.
function(kovenar_test ad klasor)
    cmake_parse_arguments(K "" "" "BAGLI" ${ARGN})
    file(GLOB_RECURSE dosyalar CONFIGURE_DEPENDS "${klasor}/*.cpp" "${klasor}/*.h")
    if(NOT dosyalar)
        return()
    endif()
    add_executable(${ad} ${dosyalar} "${CMAKE_SOURCE_DIR}/Testler/Ana.cpp")
    target_link_libraries(${ad} PRIVATE ${K_BAGLI} GTest::gmock Qt6::Test)
    gtest_discover_tests(${ad} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
        PROPERTIES TIMEOUT 120 ENVIRONMENT "${KOVENAR_TEST_ORTAMI}")
endfunction()
