# Fonts and icons come from npm packages and are built into the program, with their licences.
set(KOVENAR_KAYNAK_KLASORU "${CMAKE_CURRENT_LIST_DIR}")

function(kovenar_kaynaklari_getir)
    set(kilit "${KOVENAR_KAYNAK_KLASORU}/package-lock.json")
    set(kurulu "${KOVENAR_KAYNAK_KLASORU}/node_modules/.package-lock.json")
    set_property(DIRECTORY "${CMAKE_SOURCE_DIR}" APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS "${kilit}")
    if(EXISTS "${kurulu}" AND NOT "${kilit}" IS_NEWER_THAN "${kurulu}")
        return()
    endif()
    find_program(KOVENAR_NPM npm)
    if(KOVENAR_NPM)
        message(STATUS "Fetching fonts and icons")
        execute_process(COMMAND "${KOVENAR_NPM}" ci --omit=dev --ignore-scripts
            WORKING_DIRECTORY "${KOVENAR_KAYNAK_KLASORU}" RESULT_VARIABLE sonuc OUTPUT_QUIET)
        if(sonuc EQUAL 0 AND EXISTS "${kurulu}")
            file(TOUCH "${kurulu}")
            return()
        endif()
    endif()
    message(FATAL_ERROR
        "The program's fonts and icons are missing. With npm installed (Debian: nodejs, npm) and the npm "
        "registry within reach, run\n  npm ci --omit=dev\nin ${KOVENAR_KAYNAK_KLASORU} and configure again.")
endfunction()

# One file with all licences of what is built in, for the installation.
function(kovenar_lisanslari_yaz paketler)
    set(hepsi "Fonts and icons of others are built into the program; their licences follow.
No licence has been chosen for the program itself.\n")
    foreach(lisans IN LISTS ARGN)
        file(READ "${paketler}/${lisans}" metin)
        get_filename_component(paket "${lisans}" DIRECTORY)
        string(APPEND hepsi "\n\n=== ${paket} ===\n\n${metin}")
    endforeach()
    file(WRITE "${CMAKE_BINARY_DIR}/kaynaklar/copyright" "${hepsi}")
endfunction()

# kovenar_kaynaklar(HEDEF): the target gets ":/yazi/…" (font cuts) and ":/simge/…" (the icons of Simgeler.txt,
# under the names that the code uses). The initialiser is called "kovenar_kaynaklar".
function(kovenar_kaynaklar hedef)
    kovenar_kaynaklari_getir()
    set(paketler "${KOVENAR_KAYNAK_KLASORU}/node_modules")
    set(yazilar "${paketler}/@expo-google-fonts")
    set(qrc "<RCC>\n<qresource prefix=\"/yazi\">\n")
    foreach(kesim
            noto-sans/400Regular/NotoSans_400Regular
            noto-sans/400Regular_Italic/NotoSans_400Regular_Italic
            noto-sans/500Medium/NotoSans_500Medium
            noto-sans/600SemiBold/NotoSans_600SemiBold
            poppins/600SemiBold/Poppins_600SemiBold
            ibm-plex-mono/500Medium/IBMPlexMono_500Medium
            sora/600SemiBold/Sora_600SemiBold
            source-serif-4/400Regular/SourceSerif4_400Regular)
        get_filename_component(ad "${kesim}" NAME)
        string(APPEND qrc "<file alias=\"${ad}.ttf\">${yazilar}/${kesim}.ttf</file>\n")
    endforeach()
    string(APPEND qrc "</qresource>\n<qresource prefix=\"/lisans\">\n")
    set(lisanslar lucide-static/LICENSE super-tiny-icons/LICENSE)
    foreach(paket noto-sans poppins ibm-plex-mono sora source-serif-4)
        string(APPEND qrc "<file alias=\"${paket}.txt\">${yazilar}/${paket}/LICENSE_FONT</file>\n")
        list(APPEND lisanslar "@expo-google-fonts/${paket}/LICENSE_FONT")
    endforeach()
    kovenar_lisanslari_yaz("${paketler}" ${lisanslar})
    string(APPEND qrc "<file alias=\"lucide.txt\">${paketler}/lucide-static/LICENSE</file>\n")

    string(APPEND qrc "</qresource>\n<qresource prefix=\"/simge\">\n")
    set(liste "${KOVENAR_KAYNAK_KLASORU}/Simgeler.txt")
    set_property(DIRECTORY "${CMAKE_SOURCE_DIR}" APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS "${liste}")
    file(STRINGS "${liste}" satirlar)
    foreach(satir IN LISTS satirlar)
        string(REGEX MATCH "^([^ ]+) +([^ ]+)$" _ "${satir}")
        string(APPEND qrc "<file alias=\"${CMAKE_MATCH_1}\">${paketler}/lucide-static/icons/${CMAKE_MATCH_2}.svg</file>\n")
    endforeach()
    string(APPEND qrc "</qresource>\n</RCC>\n")

    set(dosya "${CMAKE_BINARY_DIR}/kaynaklar/kovenar_kaynaklar.qrc")
    file(CONFIGURE OUTPUT "${dosya}" CONTENT "${qrc}" @ONLY)
    # The big variant puts the bytes into the object file; a C++ array of three megabytes compiles slowly.
    qt_add_big_resources(kaynaklar "${dosya}" OPTIONS --no-compress)
    target_sources(${hedef} PRIVATE ${kaynaklar})
endfunction()
