// Shows a film in its box, in real time. The picture fills the box and keeps its proportions.
#pragma once
#include "engine/interface/widgets.h"
#include "engine/video/clip.h"
#include "engine/video/theora.h"

class Sound;

class VideoPlayer : public Box {
 public:
  Ref<VideoClip> clip;
  float playbackSpeed = 1;
  Event<const Ref<VideoPlayer>&, const std::string&> errorReceived;

  void Prepare();
  void Play();  // from where it was paused, else from the beginning
  void Pause();
  void Stop();
  bool isPrepared() const { return reader && prepared == clip; }
  bool isPlaying() const { return state != State::stopped; }  // also while it is paused
  bool isPaused() const { return state == State::paused; }
  bool isOver() const { return !isPlaying() && length() > 0 && position >= length(); }  // it has played to its end

  double length() const;
  double time() const { return position; }
  void time(double seconds);
  std::string caption() const;  // at this moment, in the game's language

  // A film has only the track 0.
  void SetDirectAudioVolume(int track, float to);
  void SetDirectAudioMute(int track, bool on);
  bool GetDirectAudioMute(int track) const { return track == 0 && muted; }

  void paint(Painter& to) override;
  bool blank() const override { return false; }
  void onUpdate() override;
  void onDisable() override { Stop(); }

 private:
  enum class State { stopped, playing, paused };
  void playSounds(double from, double to);
  void setVolumes() const;
  void silence();
  void forgetPicture();

  State state = State::stopped;
  std::unique_ptr<VideoReader> reader;
  Ref<VideoClip> prepared;
  std::vector<std::pair<Ref<Sound>, float>> heard;  // sounds of the film that are playing, each with its own volume
  double position = 0;
  float volume = 1;
  bool muted = false;
  Sprite picture;
  int pictureAge = -1, shownFrame = -1;
  Writing words;
};
