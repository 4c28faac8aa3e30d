# Installs missing packages and builds the game. Sourced by play, test, bench and the tools.
packages="g++ cmake ninja-build ccache mold pkg-config git
  libsdl2-dev libgles-dev libegl-dev libgl1-mesa-dri libfreetype-dev libharfbuzz-dev libicu-dev libpng-dev libjpeg-dev
  libopenal-dev libvorbis-dev libcurl4-openssl-dev libsqlite3-dev libzip-dev zlib1g-dev libsodium-dev liblua5.4-dev libyaml-cpp-dev
  libbullet-dev librecast-dev libtheora-dev
  doctest-dev libbenchmark-dev nlohmann-json3-dev
  fonts-lato fonts-vollkorn fonts-noto-cjk fonts-tlwg-loma-ttf imagemagick nodejs npm"

# settle_in FOLDER…: prepares the folders for building. If building can't work here, it says what helps and exits.
settle_in() {
  local folder home shut way cache
  command -v apt-get >/dev/null || {
    echo "The game is built from Debian's packages, and this system has no apt. Debian 12 or 13 will do, also in a container or a virtual machine." >&2
    exit 1
  }
  case $PWD in
    *[][\;\"\\\|\<\>]* | *$'\n'*)
      echo "The game can't be built in \"$PWD\": CMake can't take [ ] ; \" \\ | < > in a folder's name. Any other name will do." >&2
      exit 1 ;;
  esac

  [ -d build ] && [ -d art/music ] || set -- . "$@"
  shut=$(find -H build build/content "$@" \( \( -path . -o -path build \) -prune -o -type d -o -name '.ninja_*' \) ! -writable -print -quit 2>/dev/null || true)
  if [ -n "$shut" ]; then
    if [ -O "$shut" ]; then way="type: chmod -R u+w"; else way="let root type: chown -R $(id -u)"; fi
    echo "$(realpath "$shut") belongs to $(stat -c %U "$shut") and can't be written. Copy the game to another folder, or $way $(printf %q "$PWD")" >&2
    exit 1
  fi

  for folder in "$@"; do  # if the checkout was moved or copied, CMake refuses its old build folders
    [ -f "$folder/CMakeCache.txt" ] || continue
    home=$(sed -n "s/^CMAKE_HOME_DIRECTORY:INTERNAL=//; T; s/^'\(.*\)'$/\1/p; t; p" "$folder/CMakeCache.txt")
    [ "$home" -ef . ] || rm -rf "$folder"/{CMakeCache.txt,CMakeFiles,build.ninja}
  done

  [ -n "${HOME-}" ] || { unset HOME && export HOME=~; }  # services may start without it
  cache=${XDG_CACHE_HOME:-$HOME/.cache}/wallmarch
  if ! { mkdir -p "$cache" && [ -w "$cache" ]; } 2>/dev/null; then  # the home folder is missing or read-only, as in some containers
    export XDG_CACHE_HOME=$PWD/build/home/.cache
    [ -w "$HOME" ] || [ -d "$HOME/.local/share/wallmarch" ] || export HOME=$PWD/build/home  # keeps existing players
  fi
}

install_missing() {
  local missing=() package installed
  installed=$(dpkg-query -W -f='${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
  for package in $packages; do
    case $package in nodejs | npm) command -v "${package/nodejs/node}" >/dev/null && continue ;; esac
    grep -qxF "$package" <<<"$installed" || missing+=("$package")
  done
  [ ${#missing[@]} = 0 ] && return
  can_be_root && as_root sh -c "apt-get update -qq || true" && add_packages "${missing[@]}" && return
  echo "Some packages are missing. Let root type: apt-get update && apt-get install --no-install-recommends ${missing[*]}" >&2
  exit 1
}
can_be_root() { [ "$(id -u)" = 0 ] || command -v sudo >/dev/null; }
as_root() { if [ "$(id -u)" = 0 ]; then "$@"; else sudo "$@"; fi; }
add_packages() {
  echo "installing $*"
  as_root env DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=300 install -y -qq --no-install-recommends "$@" >/dev/null
}

# Installs clang-format 16 for tools/check-format, if this Debian has it. The tests run without it, too.
install_formatter() {
  command -v clang-format-16 >/dev/null || ! can_be_root || ! apt-cache show clang-format-16 &>/dev/null || add_packages clang-format-16 || true
}

# QUICK=1 is for working on the game: one build for playing and testing, hardly optimised and without sanitizers. Debuggers can show all variables.
played=build/play checked=build/checked
[ -z "${QUICK-}" ] || played=build/quick checked=build/quick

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

# Prints only the errors and warnings from ninja's output. On a terminal, one line shows its progress and the time left.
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

# build FOLDER TARGET…: builds, and prepares the art at the same time. The packer needs the art, so if that fails, building stops.
build() {
  local folder=$1 teller ninja status=0
  shift
  [ -f "$folder/build.ninja" ] || configure "$folder"
  exec 5> >(follow)
  teller=$!
  ninja -C "$folder" -k 4 "$@" >&5 2>&1 5>&- &
  ninja=$!
  exec 5>&-
  tools/art/prepare.sh || { status=1 && kill "$ninja" 2>/dev/null || true; }
  wait "$ninja" || status=1
  wait "$teller" || true
  return $status
}

# Tests always start on the same Wednesday morning, with the same dice. WALLMARCH_CLOCK=$(date +%s) WALLMARCH_DICE=$RANDOM ./test tries others.
same_morning() {
  local morning
  morning=$(date -ud '2026-06-17 10:00' +%s)
  export TZ=UTC WALLMARCH_CLOCK=${WALLMARCH_CLOCK-$morning} WALLMARCH_DICE=${WALLMARCH_DICE-7}
  [ "$WALLMARCH_CLOCK $WALLMARCH_DICE" != "$morning 7" ] || export WALLMARCH_READS=${WALLMARCH_READS-1}  # compares tours and tests with their kept readings
}
