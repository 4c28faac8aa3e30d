# What the game needs on a Debian machine. Sourced by play, test and bench; installs only what is missing.
packages="g++ cmake ninja-build ccache mold pkg-config git
  libsdl2-dev libgles-dev libegl-dev libgl1-mesa-dri libfreetype-dev libharfbuzz-dev libicu-dev libpng-dev libjpeg-dev
  libopenal-dev libvorbis-dev libcurl4-openssl-dev libsqlite3-dev libzip-dev zlib1g-dev libsodium-dev liblua5.4-dev libyaml-cpp-dev
  doctest-dev libbenchmark-dev nlohmann-json3-dev
  fonts-lato fonts-vollkorn fonts-noto-cjk fonts-tlwg-loma-ttf imagemagick nodejs npm"

install_missing() {
  local missing=() package
  for package in $packages; do
    case $package in nodejs | npm) command -v "${package/nodejs/node}" >/dev/null && continue ;; esac
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return
  echo "installing ${missing[*]}"
  local root=()
  [ "$(id -u)" = 0 ] || root=(sudo)
  "${root[@]}" apt-get update -qq
  "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
}

# build FOLDER TARGET [CMake options]
build() {
  local folder=$1 target=$2
  shift 2
  [ -f "$folder/build.ninja" ] || cmake -GNinja -S . -B "$folder" "$@" >/dev/null
  ninja -C "$folder" "$target" 2>&1 | grep -v '^\[\|^ninja: \|^-- ' || true
  return "${PIPESTATUS[0]}"
}
