# Sourced by ./sina and ./calistir: installs what is missing and chooses a build. Says what it does.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

# Debian 12's own clang is too old.
surum=""
! grep -q bookworm /etc/os-release || surum=-16

paketler="
clang$surum lld$surum llvm$surum libclang-rt$surum-dev ccache ninja-build cmake pkg-config git dpkg-dev
qt6-base-dev qt6-webengine-dev qt6-websockets-dev qt6-svg-dev qt6-pdf-dev qt6-httpserver-dev
qt6-translations-l10n qt6-positioning-dev qt6-webchannel-dev qt6-declarative-dev libgl-dev libvulkan-dev
libboost-dev libcurl4-openssl-dev libssl-dev zlib1g-dev libp11-kit-dev libpcsclite-dev
libsecret-1-dev libxcb1-dev libgtest-dev libgmock-dev libbenchmark-dev
softhsm2 opensc openssl curl tzdata ca-certificates fontconfig
fonts-liberation fonts-crosextra-carlito fonts-dejavu-core
libhunspell-dev hunspell-tr qt6-image-formats-plugins libproxy-tools
xvfb xauth dbus gnome-keyring iproute2
"

bildir() { printf '\033[1m==> %s\033[0m\n' "$*"; }
# gunluge NAME CMD...: what it writes goes to build/NAME.log. goster NAME MESSAGE shows its end, and stops.
gunluge() { mkdir -p build; "${@:2}" >"build/$1.log" 2>&1; }
goster() { tail -40 "build/$1.log"; dur "$2 (Tamamı: build/$1.log)"; }
dur() { printf '\033[1;31mHata:\033[0m %s\n' "$*" >&2; exit 1; }

paketleriKur() {
    local eksik=""
    local paket
    for paket in $paketler; do
        dpkg-query -W -f='${db:Status-Status}\n' "$paket" 2>/dev/null | grep -qx installed || eksik+=" $paket"
    done
    command -v npm >/dev/null || eksik+=" nodejs npm"
    [ -n "$eksik" ] || return 0
    local yetki=""
    if [ "$(id -u)" -ne 0 ]; then
        command -v sudo >/dev/null || dur "Eksik paketler var ama sudo yok. Yönetici olarak kurun: apt-get install$eksik"
        yetki=sudo
    fi
    bildir "Eksik paketler kuruluyor; süren başka bir kurulum varsa bitmesi beklenir:$eksik"
    # apt waits for another program's installation, but not for its list.
    until gunluge paketler $yetki env LC_ALL=C apt-get update; do
        grep -q '^E: Could not get lock' build/paketler.log || goster paketler \
            "Paket listesi alınamadı. İnternet bağlantısını ve /etc/apt/sources.list dosyasını denetleyin."
        sleep 3
    done
    # shellcheck disable=SC2086
    gunluge paketler $yetki env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends \
        -o DPkg::Lock::Timeout=3600 $eksik || goster paketler "Paketler kurulamadı. Bu program Debian 12 ve 13 paketleriyle derlenir."
}

# derle PRESET TARGET...
derle() {
    local hazir=$1
    shift
    if [ ! -f "build/$hazir/build.ninja" ]; then
        bildir "Derleme hazırlanıyor ($hazir)"
        gunluge "$hazir" cmake --fresh --preset "$hazir" || goster "$hazir" "CMake başarısız; yukarıya bakın."
    fi
    bildir "Derleniyor ($hazir)"
    cmake --build --preset "$hazir" --target "$@" || dur "Derleme başarısız; ilk hata iletisine bakın."
}
