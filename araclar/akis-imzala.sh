#!/usr/bin/env bash
# The update feed and its signature.
#   akis-imzala.sh anahtar KEY                     prints the public key for KOVENAR_GUNCELLEME_ANAHTARI;
#                                                  makes the private KEY first when there is none
#   akis-imzala.sh imzala KEY ARCHIVE URL FEED     writes FEED and FEED.imza for the archive published at URL
# FEED and URL are https addresses; a redirect to another host is not followed.
set -euo pipefail

case "${1:-} $#" in
"anahtar 2")
    [ -e "$2" ] || (umask 077 && openssl genpkey -algorithm ed25519 -out "$2")
    openssl pkey -in "$2" -pubout -outform DER | tail -c 32 | base64
    ;;
"imzala 5")
    anahtar=$2 arsiv=$3 adres=$4 akis=$5
    surum=$(tar -tzf "$arsiv" | sed -n 's#^kovenar/surumler/\([0-9.]*\)/bin/kovenar$#\1#p')
    [[ $surum =~ ^[0-9.]+$ ]] || { echo "Bu bir Kovenar arşivi değil: $arsiv" >&2; exit 1; }
    [[ $adres =~ ^https?://[^[:space:]\"\\]+$ ]] || { echo "Adres geçersiz: $adres" >&2; exit 1; }
    printf '{"surum":"%s","adres":"%s","boyut":%d,"sha256":"%s"}\n' \
        "$surum" "$adres" "$(wc -c <"$arsiv")" "$(sha256sum <"$arsiv" | cut -d' ' -f1)" >"$akis"
    openssl pkeyutl -sign -rawin -inkey "$anahtar" -in "$akis" | base64 -w0 >"$akis.imza"
    ;;
*)
    sed -n '2,6s/^# //p' "$0" >&2
    exit 2
    ;;
esac
