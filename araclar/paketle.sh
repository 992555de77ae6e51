#!/usr/bin/env bash
# Packs a finished release build: a Debian package, which the package manager updates, and an archive for a
# user's own folder, which updates itself. For that, configure the build with KOVENAR_GUNCELLEME_AKISI and
# KOVENAR_GUNCELLEME_ANAHTARI, and publish with akis-imzala.sh.
#   paketle.sh [BUILD [OUT]]       build/yayin and build/paketler unless given
set -euo pipefail
umask 022
kaynak=$(cd "$(dirname "$0")/.." && pwd)
yapim=${1:-$kaynak/build/yayin}
cikti=${2:-$kaynak/build/paketler}
is=$(mktemp -d)
trap 'rm -rf "$is"' EXIT
mkdir -p "$cikti"

# What is opened by name while the program runs, and so is in no ELF header.
adiylaAcilanlar="libqt6webenginecore6-bin, qt6-image-formats-plugins, qt6-translations-l10n, libpcsclite1,"
adiylaAcilanlar+=" hunspell-tr, tzdata, ca-certificates, xdg-utils, desktop-file-utils, shared-mime-info,"
adiylaAcilanlar+=" fonts-liberation, fonts-crosextra-carlito, fonts-dejavu-core, libproxy-tools"

usr=$is/deb/usr
cmake --install "$yapim" --prefix "$usr" --strip >/dev/null
surum=$("$usr/bin/kovenar" --surum)
degisiklikler=$usr/share/doc/kovenar/changelog
grep -qF "kovenar ($surum)" "$degisiklikler" || { echo "Kovenar/Kurulum/changelog $surum sürümünü anlatmıyor." >&2; exit 1; }
gzip -9n "$degisiklikler" "$usr/share/man/man1/kovenar.1"
mimari=$(dpkg --print-architecture)

mkdir "$is/debian" "$is/deb/DEBIAN"
touch "$is/debian/control"
kitapliklar=$(cd "$is" && dpkg-shlibdeps -O "$usr/bin/kovenar" "$usr"/lib/kovenar/*.so 2>shlibdeps.log) \
    || { cat "$is/shlibdeps.log" >&2; exit 1; }
# The distribution ties the users of its private symbols to one release of Qt; the program uses none.
bagimliliklar=$(sed -E 's/qt6-[a-z]+-abi \([^)]*\), //g' <<<"${kitapliklar#shlibs:Depends=}, $adiylaAcilanlar")

cat >"$is/deb/DEBIAN/control" <<SON
Package: kovenar
Version: $surum
Architecture: $mimari
Maintainer: ${DEBFULLNAME:-Kovenar} <${DEBEMAIL:-paket@kovenar.example}>
Installed-Size: $(du -sk "$usr" | cut -f1)
Depends: $bagimliliklar
Recommends: pcscd, gnome-keyring, qt6-wayland, qt6-gtk-platformtheme, libproxy1-plugin-kconfig, libproxy1-plugin-webkit
Section: utils
Priority: optional
Description: Avukatın masaüstü
 UYAP, e-imza, e-tebligat, UDF belgeleri ve takvim.
SON
paket=$cikti/kovenar_${surum}_$mimari.deb
[ ! -e "$paket" ] || echo "Not: $surum daha önce paketlenmiş. Kurulu olanlara güncelleme olarak ulaşması için numarayı" \
    "CMakeLists.txt ve Kovenar/Kurulum/changelog içinde yükseltip yeniden derleyin." >&2
dpkg-deb --root-owner-group --build "$is/deb" "$paket" >/dev/null

mkdir -p "$is/kovenar/surumler"
mv "$usr" "$is/kovenar/surumler/$surum"
ln -s "surumler/$surum" "$is/kovenar/guncel"
install -m 755 "$kaynak/Kovenar/Kurulum/kur" "$is/kovenar/kur"
echo "$bagimliliklar" >"$is/kovenar/surumler/$surum/bagimliliklar"
tar -czf "$cikti/kovenar-$surum-$mimari.tar.gz" --owner=0 --group=0 --sort=name -C "$is" kovenar

printf '%s\n' "$paket" "$cikti/kovenar-$surum-$mimari.tar.gz"
grep -q '^KOVENAR_GUNCELLEME_AKISI:STRING=.' "$yapim/CMakeCache.txt" \
    || echo "Not: bu yapımın güncelleme akışı yok; arşivden kurulan program kendini güncellemez." >&2
