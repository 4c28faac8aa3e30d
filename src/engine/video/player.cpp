/*
 * Drives a film from a single value, `position`, which gives the frame, the caption and the sound
 * cues. Prepare has to succeed before Play does anything. Each update then moves the position by
 * real time, starts the cues it passed and ends the film at its length, while paint decodes the
 * frame that is due. Stop drops the reader, so Prepare is needed again, but a film that ran to its
 * end keeps it and can be replayed at once.
 */
#include "engine/video/player.h"

#include "engine/io/localisation.h"
#include "engine/scene/loop.h"
#include "engine/sound/sound.h"

DESCRIBE("VideoCaption", VideoCaption, void, at, until, text);
DESCRIBE("VideoSound", VideoSound, void, at, name, bus, volume);
DESCRIBE("VideoClip", VideoClip, void, captions, track);
DESCRIBE("VideoPlayer", VideoPlayer, Box, clip, playbackSpeed, Play, Pause, Stop);

void VideoPlayer::Prepare() {
  if (!clip || isPrepared()) return;
  // Clears the previous film first, so that after a failure there is no reader and isPrepared()
  // stays false.
  Stop();
  try {
    reader = std::make_unique<VideoReader>(clip->bytes);
    prepared = clip;
  } catch (const std::exception& problem) {
    errorReceived(this, problem.what());
  }
}

void VideoPlayer::Play() {
  if (!isPrepared()) return;
  if (state == State::stopped && position >= length()) position = 0;
  state = State::playing;
  setVolumes();
}

void VideoPlayer::Pause() {
  if (state == State::playing) state = State::paused;
  setVolumes();
}

void VideoPlayer::Stop() {
  state = State::stopped;
  position = 0;
  reader.reset();
  silence();
  forgetPicture();
}

double VideoPlayer::length() const { return reader ? reader->frameCount() / reader->frameRate() : 0; }
void VideoPlayer::time(double seconds) { position = std::clamp(seconds, 0., length()); }

std::string VideoPlayer::caption() const {
  if (!isPrepared()) return {};
  for (const VideoCaption& each : clip->captions)
    if (each.at <= position && position < each.until) return term(each.text);
  return {};
}

void VideoPlayer::onUpdate() {
  if (state != State::playing) return;
  const double before = position;
  time(position + loop.realDelta * playbackSpeed);
  playSounds(before, position);
  if (position < length()) return;
  state = State::stopped;
  silence();
}

// --- sounds

void VideoPlayer::playSounds(double from, double to) {
  // The span includes its start but not its end: a cue at 2.0 is left out by the step from 1.9 to
  // 2.0 and played by the next one. Muted cues start too, at volume 0, so that unmuting can bring
  // them back.
  for (const VideoSound& cue : prepared->track)
    if (sounds && from <= cue.at && cue.at < to)
      if (const Ref<Sound> sound = sounds->play(cue.name, {.bus = cue.bus, .volume = muted ? 0 : volume * cue.volume}))
        heard.emplace_back(sound, cue.volume);
}

void VideoPlayer::setVolumes() const {
  for (const auto& [sound, own] : heard) sound->volume = muted || isPaused() ? 0 : volume * own;
}

void VideoPlayer::silence() {
  for (const auto& [sound, own] : std::exchange(heard, {})) sound->stop(.5f);
}

void VideoPlayer::SetDirectAudioVolume(int track, float to) {
  if (track == 0) volume = to;
  setVolumes();
}

void VideoPlayer::SetDirectAudioMute(int track, bool on) {
  if (track == 0) muted = on;
  setVolumes();
}

// --- picture

void VideoPlayer::forgetPicture() {
  // After a change of the painter's age, the sprite is no longer one to give back. The -1 makes
  // the next paint add a new one.
  if (display && pictureAge == display->painter.age) display->painter.forget(picture);
  pictureAge = shownFrame = -1;
}

void VideoPlayer::paint(Painter& to) {
  if (!reader || to.unseen || to.target == Painter::Target::none) return paintChildren(to);
  const int number = toInt(position * reader->frameRate());
  if (pictureAge != to.age) picture = to.addChanging(reader->frame(number));
  else if (number != shownFrame) to.change(picture, reader->frame(number));
  pictureAge = to.age;
  shownFrame = number;

  // Works in picture pixels: 1280x720 in a 400x400 box gives a fit of 1.8, so the middle 720x720
  // is shown and 280 are cut from each side.
  const float fit = std::min(picture.w / at.w, picture.h / at.h), w = at.w * fit, h = at.h * fit;
  to.draw({picture.page, (picture.w - w) / 2, (picture.h - h) / 2, w, h}, at);
  if (const std::string line = caption(); !line.empty()) {
    const Rect band{at.x, at.bottom() - 170, at.w, 170};
    to.fill(band, Colour(theme::night, 0), Colour(theme::night, .9f));
    words.draw(line, theme::outlined(theme::title(32, 40), 2), band.in(80, 50, 80, 24), .5f, .5f, 2);
  }
  paintChildren(to);
}
