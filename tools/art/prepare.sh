#!/usr/bin/env bash
# Prepares the game's art in the folder art/, from two free packages. Does only what is missing, so it can run at every start.
set -euo pipefail
cd "$(dirname "$0")/../.."
made=$(ls tools/art/* | grep -v 'draw-kit\|prepare.sh' | xargs cat | sha1sum | cut -c1-12)
[ "$(cat art/made 2>/dev/null)" = "$made" ] && exit

# All checkouts of a user share what was fetched and what was made of it.
packages=${XDG_CACHE_HOME:-$HOME/.cache}/wallmarch
art=$packages/art-$made
mkdir -p "$packages"
exec 9>"$art.lock"
flock 9
link() { rm -rf art && ln -s "$art" art; }
[ -d "$art" ] && link && exit

fetch_figures() {  # needs no root, unless this machine has never asked which packages there are
  download() { (cd "$packages" && apt-get download -qq wesnoth-1.16-data 2>/dev/null); }
  echo "fetching figures and pictures (146 MB)"
  download || {
    if [ "$(id -u)" = 0 ]; then apt-get update -qq; else sudo apt-get update -qq; fi && download
  } || {
    echo "The art can't be prepared: the Debian package wesnoth-1.16-data can't be fetched. Run 'apt-get update' as root, then try again." >&2
    exit 1
  }
  rm -rf "$packages/figures.part"
  dpkg -x "$packages"/wesnoth-1.16-data_*.deb "$packages/figures.part"
  mv "$packages/figures.part" "$packages/figures"
  rm "$packages"/wesnoth-1.16-data_*.deb
}

figures=/
if [ ! -d /usr/share/games/wesnoth/1.16/data/core/images ]; then
  figures=$packages/figures
  [ -d "$figures" ] || fetch_figures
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
