#!/usr/bin/env bash
# Unpacks the Debian package and the archive into a temporary folder and starts the program of each there.
#   paketi-dene.sh PACKAGE ARCHIVE
set -euo pipefail
kaynak=$(cd "$(dirname "$0")/.." && pwd)
is=$(mktemp -d)
trap 'rm -rf "$is"' EXIT

dur() { echo "Hata: $*" >&2; exit 1; }

yanitliyor() { curl -s --noproxy "*" -m 5 -o /dev/null "http://127.0.0.1:$1/health"; }

baslat() {
    local onEk=$1 ev surec port=17373
    while yanitliyor $port; do port=$((port + 1)); done
    [ -f "$onEk/lib/kovenar/libKovenarSayfaMotoru.so" ] || dur "Sayfa motoru lib/ altında yok."
    ! grep -RlF -e "$kaynak/" -e /build/ "$onEk/" || dur "Bu dosyalar derleme klasörünü biliyor."
    ev=$(mktemp -d -p "$is")
    env -i PATH="$PATH" HOME="$ev" XDG_RUNTIME_DIR="$ev" LANG=C.UTF-8 QT_QPA_PLATFORM=offscreen TZ_AGENT_PORT=$port \
        SECRET_BACKEND=file SECRET_FILE_TEST_PATH="$ev/kasa" SECRET_FILE_TEST_PASSWORD=deneme \
        "$onEk/bin/kovenar" >"$ev/cikti" 2>&1 &
    surec=$!
    for _ in $(seq 600); do
        ! yanitliyor $port && kill -0 "$surec" 2>/dev/null || break
        sleep 0.1
    done
    yanitliyor $port && kill "$surec" && wait "$surec" \
        || { kill "$surec" 2>/dev/null || true; cat "$ev/cikti" >&2; dur "Program başlayıp düzgünce kapanmadı: $onEk"; }
}

dpkg-deb --extract "$1" "$is/deb"
baslat "$is/deb/usr"

tar -xzf "$2" -C "$is"
XDG_DATA_HOME=$is/veri "$is/kovenar/kur" >/dev/null
grep -qF "$(realpath "$is")/kovenar/guncel/bin/kovenar" "$is/veri/applications/kovenar.desktop" \
    || dur "Menü girdisi programı göstermiyor."
baslat "$is/kovenar/guncel"
echo "Paket de arşiv de kuruldu ve başladı."
