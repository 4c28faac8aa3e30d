#!/usr/bin/env bash
# Prepares the game's art in the folder art/, from three free packages. Does only what is missing, so it can run at every start.
set -euo pipefail
cd "$(dirname "$0")/../.."
made=$(ls tools/art/* | grep -v 'draw-kit\|wagons\|prepare.sh' | xargs cat | sha1sum | cut -c1-12)
[ "$(cat art/made 2>/dev/null)" = "$made" ] && [ -d art/music ] && exit

# All checkouts of a user share what was fetched and what was made of it.
packages=${XDG_CACHE_HOME:-$HOME/.cache}/wallmarch
art=$packages/art-$made
mkdir -p "$packages"
exec 9>"$art.lock"
flock 9

fetch() {  # PACKAGE FOLDER; needs no root, unless this machine has never asked which packages there are
  download() { (cd "$packages" && apt-get download -qq "$1" 2>/dev/null); }
  echo "fetching $2"
  download "$1" || {
    if [ "$(id -u)" = 0 ]; then apt-get update -qq; else sudo apt-get update -qq; fi && download "$1"
  } || {
    echo "The art can't be prepared: the Debian package $1 can't be fetched. Run 'apt-get update' as root, then try again." >&2
    exit 1
  }
  rm -rf "$packages/$2.part"
  dpkg -x "$packages/$1"_*.deb "$packages/$2.part"
  mv "$packages/$2.part" "$packages/$2"
  rm "$packages/$1"_*.deb
}

link() {
  [ -d "$packages/music" ] || fetch lordsawar-data music
  [ -d "$art/music" ] || cp -r "$packages/music/usr/share/games/lordsawar/music" "$art/music"
  rm -rf art && ln -s "$art" art
}
if [ -d "$art" ]; then
  link
  exit
fi

figures=/
if [ ! -d /usr/share/games/wesnoth/1.16/data/core/images ]; then
  figures=$packages/figures
  [ -d "$figures" ] || fetch wesnoth-1.16-data figures
fi
symbols=$packages/node_modules/@iconify-json/game-icons/icons.json
[ -f "$symbols" ] || npm install --loglevel=error --no-update-notifier --no-audit --no-fund --no-package-lock --prefix "$packages" @iconify-json/game-icons@1 >/dev/null || {
  echo "The art can't be prepared: the npm package @iconify-json/game-icons can't be fetched." >&2
  exit 1
}

echo "preparing the art"
rm -rf "$art.part"
node tools/art/art.mjs "$figures" "$symbols" "$art.part"
echo "$made" >"$art.part/made"
mv "$art.part" "$art"
link
find "$packages" -maxdepth 1 -name 'art-*' -mtime +30 -exec rm -rf {} +
