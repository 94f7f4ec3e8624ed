# Sourced by play, check and bench/run: gets what a fresh Debian lacks, then builds.

packages=(g++ cmake ninja-build ccache mold pkg-config libsdl2-dev libsdl2-image-dev libsdl2-ttf-dev libpng-dev
    libzstd-dev libbox2d-dev libopenal-dev libutfcpp-dev nlohmann-json3-dev libgtest-dev libcereal-dev
    libcurl4-openssl-dev libturbojpeg0-dev ca-certificates python3)

install_missing() {
    local missing=() as_root=()
    for package in "${packages[@]}"; do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return
    if [ "$(id -u)" -ne 0 ]; then
        command -v sudo >/dev/null || {
            echo "These Debian packages are missing, and only root can install them:" >&2
            echo "    apt-get install ${missing[*]}" >&2
            exit 1
        }
        as_root=(sudo)
    fi
    echo "Installing with apt: ${missing[*]}"
    "${as_root[@]}" apt-get update -q
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends "${missing[@]}"
}

# build FOLDER TARGET [cmake options]
build() {
    local folder=build/$1 target=$2
    shift 2
    install_missing
    local cache=${CCACHE_DIR:-${HOME:-}/.cache/ccache}  # of a home that can't be written, ccache would fail
    { mkdir -p "$cache" 2>/dev/null && [ -w "$cache" ]; } || export CCACHE_DIR=$PWD/build/ccache
    [ -f "$folder/build.ninja" ] || cmake -G Ninja -B "$folder" "$@" >/dev/null
    ninja -C "$folder" "$target"
}
