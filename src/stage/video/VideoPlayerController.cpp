/*
 * Runs a film as one routine: the cover closes, the clip is fetched or taken over, the player
 * starts, the cover opens, and near the end it closes and opens again. PlayVideo first makes an
 * object from a template, while Play works on a controller that is already there; both end in
 * start. The flag isPlaying ties the parts together: Exit, an error or disabling clears it, and
 * the waits for the fetch and for the film's end then break off, so that the routine runs on to
 * its closing steps.
 */
#include "stage/video/VideoPlayerController.h"

#include "assets/LoadManager.h"
#include "engine/core/log.h"
#include "engine/interface/blocks.h"
#include "engine/io/localisation.h"
#include "stage/persons/loading.h"

DESCRIBE("M.VideoPlayer.VideoPlayerController", VideoPlayerController, void, m_player, fadeInOutImage, txtWait, progressSlider,
         progressImage, autoDestroy, isPlaying, Exit, (Pause, overload<void()>), Mute, SetPlaySpeed, SetTime, SetPlayerPercent);

// --- films over the whole screen

static Ref<SceneObject> namedVideoTemplate(const std::string& ctrName) {
  // Only the bundle part is put in lower case: "Films|Intro" asks the bundle "films" for the asset
  // "Intro".
  const std::vector<std::string> parts = splitAll(ctrName, "|");
  if (parts.size() > 1) return LoadManager::GetBundleAsset<SceneObject>(lower(parts[0]), parts[1]);
  return LoadManager::LoadResources<SceneObject>(ctrName);
}

static Ref<SceneObject> sharedVideoTemplate(const std::string& ctrName) {
  const std::string bundle = "uc_assets/videoplayer";
  // Falls back to the built-in resources both when the bundle is missing and when it lacks this
  // template.
  const Ref<SceneObject> fetched = models::exists(bundle) ? LoadManager::GetBundleAsset<SceneObject>(bundle, ctrName) : nullptr;
  return fetched ? fetched : LoadManager::LoadResources<SceneObject>(ctrName);
}

template <class... How> static Ref<VideoPlayerController> playOn(const Ref<SceneObject>& original, const How&... how) {
  if (!original) return nullptr;
  const Ref<SceneObject> made = instantiate(original);
  keep(made);
  const Ref<VideoPlayerController> controller = made->get<VideoPlayerController>();
  controller->Play(how...);
  return controller;
}

Ref<VideoPlayerController> VideoPlayerController::PlayVideo(Name ctrName, VideoFades fades) {
  return playOn(namedVideoTemplate(ctrName), Ref<VideoClip>(), fades);
}
Ref<VideoPlayerController> VideoPlayerController::PlayVideo(Name ctrName, const Ref<VideoClip>& clip, VideoFades fades) {
  return playOn(sharedVideoTemplate(ctrName), clip, fades);
}
Ref<VideoPlayerController> VideoPlayerController::PlayVideo(Name ctrName, Name bundle, Name name, VideoFades fades) {
  return playOn(sharedVideoTemplate(ctrName), bundle, name, fades);
}

// --- playing a film

void VideoPlayerController::onCreate() {
  // A template that brings its own player keeps its fields, autoDestroy among them.
  if (m_player) return;
  autoDestroy = false;
  m_player = hang(put<VideoPlayer>(*this, "Film"), hangFull());
  fadeInOutImage = hang(put<Ground>(*this, "Cover"), hangFull());
  show(fadeInOutImage, false);
}

void VideoPlayerController::onDestroy() { models::release(currentBundleKey); }

void VideoPlayerController::Play(Name bundle, Name name, VideoFades fades) { start(bundle, name, nullptr, fades); }
void VideoPlayerController::Play(const Ref<VideoClip>& clip, VideoFades fades) { start("", "", clip, fades); }

void VideoPlayerController::start(std::string bundle, std::string name, const Ref<VideoClip>& clip, VideoFades fades) {
  token = make<Object>();  // ends the routine of the previous film
  // Set before the routine starts, because Fetch stops waiting and Show skips the playback when it
  // is false.
  isPlaying = true;
  loop.routines.start(token.get(), Show(std::move(bundle), std::move(name), clip, fades));
}

// Takes the strings by value: the routine lives on after Play has returned, and references to the
// caller's strings would dangle.
Routine VideoPlayerController::Show(std::string bundle, std::string name, Ref<VideoClip> clip, VideoFades fades) {
  if (fades.fadeIn) {
    show(fadeInOutImage, true);
    co_await Fade(fades.fadeInColor, 0, 1, fades.durationIn / 2);
  }
  if (!bundle.empty()) co_await Fetch(bundle, name);
  else if (clip) m_player->clip = clip;

  // Without a clip, Exit clears isPlaying: the playback below is skipped, but DoFadeOut and the
  // autoDestroy step still run.
  if (!m_player->clip) Exit();
  if (isPlaying) {
    m_player->errorReceived.addOnce(this, &VideoPlayerController::M_player_errorReceived);
    m_player->Stop();
    m_player->Prepare();
    m_player->Play();
    co_await Fade(fades.fadeInColor, 1, 0, fades.durationIn / 2);
    show(fadeInOutImage, false);
  }
  co_await DoFadeOut(fades);
  if (autoDestroy) destroy(Ref<SceneObject>(&object()));
}

Routine VideoPlayerController::Fetch(std::string bundle, std::string name) {
  // Gives back the previous film's bundle before its key is overwritten; onDestroy gives back the
  // last one.
  models::release(currentBundleKey);
  // Shared, because Exit can end the wait below before the asset comes, and the callback would
  // then write to a variable that is gone.
  const auto arrived = std::make_shared<bool>(false);
  const models::Fetched take{token.get(), [this, arrived](const Ref<Object>& asset) {
                               m_player->clip = cast<VideoClip>(asset);
                               *arrived = true;
                             }};
  currentBundleKey = models::fetch({bundle, name}, *Described<VideoClip>::type, take);
  // The waiting text appears only after a second, so a quick fetch shows none.
  for (const double begun = loop.realTime; !*arrived && isPlaying; co_await frame())
    setText(txtWait, loop.realTime - begun > 1 ? term("Cover/wait") : "");
  setText(txtWait, "");
}

Routine VideoPlayerController::DoFadeOut(VideoFades fades) {
  const bool fading = fades.fadeOut && fadeInOutImage;
  const float half = fades.durationOut / 2;
  // The cover starts early enough to be closed just before the film ends: with durationOut 1 and a
  // film of 10 seconds, it starts at 9.48 and is closed at about 9.98.
  if (fading) {
    while (runs() && m_player->length() - m_player->time() > half + .02) co_await frame();
    show(fadeInOutImage, true);
    co_await Fade(fades.fadeOutColor, 0, 1, half);
  }
  while (runs()) co_await frame();
  isPlaying = false;
  if (!fading) co_return;
  co_await Fade(fades.fadeOutColor, 1, 0, half);
  show(fadeInOutImage, false);
}

Routine VideoPlayerController::Fade(Colour colour, float from, float to, float seconds) {
  const Ref<Ground> cover = cast<Ground>(fadeInOutImage);
  if (!cover) co_return;
  // The colour is made opaque, so that the cover's alpha alone decides how much shows through.
  colour.a = 255;
  cover->tint = cover->tint2 = colour;
  // Checks the cover again after each frame, as it may be destroyed meanwhile. With zero seconds
  // the loop is skipped, so nothing is divided by zero, and the line below it sets the final
  // value.
  for (float gone = 0; cover && gone < seconds; gone += loop.realDelta) {
    cover->alpha = mix(from, to, gone / seconds);
    co_await frame();
  }
  if (cover) cover->alpha = to;
}

void VideoPlayerController::Exit() {
  // The exchange makes a second call do nothing. The routine isn't cancelled; it notices the flag
  // and goes on to the closing fade.
  if (std::exchange(isPlaying, false)) m_player->Stop();
}

void VideoPlayerController::Pause(bool value) {
  if (isPlaying && value != m_player->isPaused()) value ? m_player->Pause() : m_player->Play();
}

void VideoPlayerController::M_player_errorReceived(const Ref<VideoPlayer>&, Name message) {
  logError(message);
  Exit();
}

void VideoPlayerController::onLate() {
  if (!m_player->isPlaying()) return;
  const float part = float(m_player->time()) / float(m_player->length());
  setPart(progressSlider, part);
  if (progressImage) progressImage->fill = part;
}
