/*
 * Plays the film of a hero's skill from a local copy, fetching that copy first when it is absent
 * or differs from the catalogue. SetData switches the object off and on, so each new record starts
 * again in onEnable, which chooses between opening, downloading and reporting. Downloaded and
 * bundled clips both end in stand(), which leaves the film paused on its first bright picture.
 * From then on onUpdate keeps the slider, the time and the buttons in step with the player, and
 * isPlay holds which button is due.
 */
#include "features/skills/HeroPetMovieController.h"

#include "assets/AssetBundleManager.h"
#include "assets/LoadManager.h"
#include "engine/core/log.h"
#include "engine/io/files.h"
#include "services/Language.h"
#include "ui/screens.h"

namespace skills {

DESCRIBE("zelq.ui.hero.HeroPetMovieController", HeroPetMovieController, void, movieImage, BtnPlay, BtnPause, movieSlider, movieTime,
         volumeSlider, Init, MoviePlay, MoviePause, ChangeVolume);

std::string HeroPetMovieController::timeText(double seconds) {
  const int whole = toInt(seconds);
  // 7.3 seconds gives "07:03". The cap of 9 keeps the tenths to one digit: 4.99999999 leaves a
  // fraction that becomes 1 as a float, which would otherwise print as 10. Minutes are not split
  // off.
  return format("{0}{1}:0{2}", whole < 10 ? "0" : "", whole, std::min(9, toInt(float(seconds - whole) * 10)));
}

std::string HeroPetMovieController::localCopy(const std::string& video) {
  // The name becomes both a file name and a catalogue key, and isCurrent takes only what follows
  // the last '/'. With "a/b" it would look up "b.mp4".
  return video.empty() || video.find_first_of("/\\") != std::string::npos ? "" : dataFile(video + ".mp4");
}

// Whether the file is complete and up to date, as the catalogue says.
static bool isCurrent(const std::string& path) {
  const auto info = AssetBundleManager::assetInfos.find(path.substr(path.rfind('/') + 1));
  // The hash comes last because it has to read the whole file. A film that the catalogue doesn't
  // list is never current, so even a finished download of it is removed again.
  return info != AssetBundleManager::assetInfos.end() && isFile(path) && md5OfFile(path) == info->second.md5;
}

Ref<VideoPlayer> HeroPetMovieController::player() {
  if (!videoPlayer) videoPlayer = hang(put<VideoPlayer>(*movieImage, "film"), hangFull());
  return videoPlayer;
}

void HeroPetMovieController::SetData(const Ref<Base_skill_aoyiopen>& data, bool isShow) {
  // Showing the same film again must not interrupt it. Otherwise the record is changed while the
  // object is off, so that onDisable drops the old request and onEnable sees the new record.
  if (isShow && running() && Data() && data && Data()->video == data->video) return;
  object().setActive(false);
  Data(data);
  object().setActive(isShow);
}

void HeroPetMovieController::onEnable() {
  isPlay = false;
  showButtons();
  if (!Data()) return;
  const std::string path = localCopy(Data()->video);
  if (path.empty()) tellMissing(0);
  else if (isCurrent(path)) openFile(path);
  else download(path);
}

void HeroPetMovieController::onDisable() {
  // A late reply would report its failure under the name in Data(), which may be another film by
  // then.
  if (request) std::exchange(request, nullptr)->cancel();
}

// Keeps the file only if it is complete.
void HeroPetMovieController::download(const std::string& path) {
  // Only the address is percent-encoded; the local file keeps the plain name, which is also its
  // key in the catalogue.
  const std::string url = AssetBundleManager::BaseDownloadingURL + percentEncoded(Data()->video) + ".mp4";
  request = http(url, {.headers = {"Cache-Control: no-cache"}}, {this, [this, path](const HttpRequest& reply) {
                                                                   if (!reply.ok()) return tellMissing(reply.status);
                                                                   // isCurrent hashes the file on disk, so the reply
                                                                   // has to be written before it can be judged.
                                                                   writeFile(path, reply.body);
                                                                   if (isCurrent(path)) return openFile(path);
                                                                   removeFile(path);
                                                                   tellMissing(0);
                                                                 }});
}

void HeroPetMovieController::tellMissing(int status) const {
  // A status of 0 means that there is no HTTP status to give, and is logged as "null".
  logWarning(format("{0} {1} 平台资源不存在", Data()->video, status ? text(status) : "null"));
  tip()->ViewSys(say("Skills/noFilm", Data()->video));
}

// The first line describes the clip in JSON. A file that can't be played is deleted, and downloaded again next time.
void HeroPetMovieController::openFile(const std::string& path) {
  const std::string bytes = readFile(path);
  // For "{}", a line break and "abc", end is 2: the JSON is "{}" and the clip gets "abc". Without
  // a line break end is the size, so substr(end + 1) below throws and the file is handled as
  // unplayable.
  const size_t end = std::min(bytes.find('\n'), bytes.size());
  try {
    const Ref<VideoClip> clip = makeFrom<VideoClip>(Json::parse(bytes.substr(0, end)));
    clip->bytes = bytes.substr(end + 1);
    stand(clip);
  } catch (const std::exception& problem) {
    logWarning(path + ": " + problem.what());
  }
  // A clip can be handed over without an exception and still not be playable, so the player itself
  // is asked.
  if (player()->isPrepared()) return;
  removeFile(path);
  tellMissing(0);
}

void HeroPetMovieController::Init() {
  // The bundle path is in lower case while the asset name keeps its case: "Film1" is looked for as
  // "Film1" in "videoclips/film1".
  if (const Ref<VideoClip> clip =
          Data() ? LoadManager::GetBundleAsset<VideoClip>("videoclips/" + lower(Data()->video), Data()->video) : nullptr)
    stand(clip);
}

static constexpr double lit = .4;  // the time of the first picture that isn't dark

void HeroPetMovieController::stand(const Ref<VideoClip>& clip) {
  player()->clip = clip;
  player()->Prepare();
  player()->time(lit);
  movieSlider->most = float(player()->length());
  ChangeVolume();
  // The flag may still be set from an earlier film, and MoviePlay would then return at once.
  // Playing and pausing straight away leaves the new film standing at its start with the play
  // button shown.
  isPlay = false;
  MoviePlay();
  MoviePause();
}

void HeroPetMovieController::MoviePlay() {
  if (isPlay || !player()->isPrepared()) return;
  isPlay = true;
  player()->Play();
  showButtons();
}

void HeroPetMovieController::MoviePause() {
  // onUpdate calls this on every frame in which the player stands still; the exchange lets only
  // the first call after a start through.
  if (!std::exchange(isPlay, false)) return;
  player()->Pause();
  showButtons();
}

void HeroPetMovieController::showButtons() {
  show(BtnPlay, !isPlay);
  show(BtnPause, isPlay);
}
void HeroPetMovieController::ChangeVolume() { player()->SetDirectAudioVolume(0, volumeSlider->value); }

void HeroPetMovieController::onUpdate() {
  // Rewinding comes before the slider and the text are set, so they show the start and not the
  // end. The last line of the method brings the play button back when a film stops by itself.
  if (player()->isOver()) player()->time(lit);  // the last picture is dark
  movieSlider->set(float(player()->time()));
  setText(movieTime, timeText(player()->time()));
  if (!player()->isPlaying()) MoviePause();
}

}  // namespace skills
