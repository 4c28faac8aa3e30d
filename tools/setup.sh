# What the game needs on a Debian machine. Sourced by play, test and bench; installs only what is missing.
packages="g++ cmake ninja-build ccache mold pkg-config git
  libsdl2-dev libgles-dev libegl-dev libgl1-mesa-dri libfreetype-dev libharfbuzz-dev libicu-dev libpng-dev libjpeg-dev
  libopenal-dev libvorbis-dev libcurl4-openssl-dev libsqlite3-dev libzip-dev zlib1g-dev libsodium-dev liblua5.4-dev libyaml-cpp-dev
  libbullet-dev librecast-dev libtheora-dev
  doctest-dev libbenchmark-dev nlohmann-json3-dev
  fonts-lato fonts-vollkorn fonts-noto-cjk fonts-tlwg-loma-ttf imagemagick nodejs npm"

install_missing() {
  local missing=() package installed
  installed=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
  for package in $packages; do
    case $package in nodejs | npm) command -v "${package/nodejs/node}" >/dev/null && continue ;; esac
    grep -qxF "$package" <<<"$installed" || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return
  as_root apt-get update -qq
  add_packages "${missing[@]}"
}
as_root() { if [ "$(id -u)" = 0 ]; then "$@"; else sudo "$@"; fi; }
add_packages() {
  echo "installing $*"
  as_root env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=300 install -y -qq --no-install-recommends "$@" >/dev/null
}

# Lays the code out, for tools/check-format. Not every Debian has it, and the tests go on without.
install_formatter() {
  command -v clang-format-16 >/dev/null || ! apt-cache show clang-format-16 &>/dev/null || add_packages clang-format-16 || true
}

# QUICK=1 is for working on the game: one build serves playing and testing, hardly optimised and without sanitizers.
# Who has only played so far goes on in that build, as a second one takes longer than it saves.
played=build/play checked=build/checked
if [ -n "${QUICK-}" ]; then
  [ -x build/play/wallmarch ] && [ ! -d build/quick ] || played=build/quick
  checked=$played
fi

# configure FOLDER [CMake options]
configure() {
  local folder=$1
  shift
  case $folder in
    build/quick) set -- -DQUICK=ON "$@" ;;
    build/checked) set -- -DCHECKED=ON "$@" ;;
  esac
  cmake -GNinja -S . -B "$folder" "$@" >/dev/null
}

# Leaves of ninja's words those that tell of faults. On a terminal one line says how far it is, and for how long yet.
follow() {
  local line step all began=$SECONDS
  while IFS= read -r line; do
    if [[ $line =~ ^\[([0-9]+)/([0-9]+)\] ]]; then
      step=${BASH_REMATCH[1]} all=${BASH_REMATCH[2]}
      [ ! -t 2 ] || [ "$step" = 0 ] ||
        printf '\r\e[Kbuilding: %s of %s, some %s min to go' "$step" "$all" $(((SECONDS - began) * (all - step) / step / 60 + 1)) >&2
    elif [[ ! $line =~ ^\[|^ninja:\ (Entering|no\ work|build\ stopped)|^--\ |/tools/compile\ |^:\ \&\&\  ]]; then
      [ ! -t 2 ] || printf '\r\e[K' >&2
      printf '%s\n' "$line"
    fi
  done
  [ ! -t 2 ] || printf '\r\e[K' >&2
}

# build FOLDER TARGET… and the art meanwhile, which the packer needs
build() {
  local folder=$1 art
  shift
  tools/art/prepare.sh &
  art=$!
  [ -f "$folder/build.ninja" ] || configure "$folder"
  ninja -C "$folder" -k 4 "$@" 2>&1 | follow && wait $art
}

# Tests always play on the same morning, a Wednesday's, and with the same dice. WALLMARCH_CLOCK=$(date +%s) WALLMARCH_DICE=$RANDOM ./test tries others.
same_morning() {
  local morning
  morning=$(date -ud '2026-06-17 10:00' +%s)
  export TZ=UTC WALLMARCH_CLOCK=${WALLMARCH_CLOCK-$morning} WALLMARCH_DICE=${WALLMARCH_DICE-7}
  [ "$WALLMARCH_CLOCK $WALLMARCH_DICE" != "$morning 7" ] || export WALLMARCH_READS=${WALLMARCH_READS-1}  # what the tours' pictures show
}
