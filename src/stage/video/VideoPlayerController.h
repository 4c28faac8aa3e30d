// Shows films: fetches them, and covers start and end with fades.
//   const auto film = VideoPlayerController::PlayVideo("videoclips/storeopen", "StoreOpen");      over the whole screen
//   videoPlay->Play("videoclips/" + lower(name), name, {.durationIn = .5f, .durationOut = .5f});  in a place of a view
#pragma once
#include "engine/video/player.h"

struct VideoFades {
  bool fadeIn = true, fadeOut = true;
  float durationIn = 1, durationOut = 1;  // each fade covers in its first half, and uncovers in its second
  Colour fadeInColor{0}, fadeOutColor{0};
};

class VideoPlayerController : public Component {
 public:
  using Name = const std::string&;
  using Made = Ref<VideoPlayerController>;  // null: there is no such template
  static constexpr const char* usual = "VideoPlayer";

  static Made PlayVideo(Name ctrName, VideoFades fades = VideoFades());  // ctrName: "bundle|asset" or built-in path
  static Made PlayVideo(Name ctrName, const Ref<VideoClip>& clip, VideoFades fades = VideoFades());
  static Made PlayVideo(Name ctrName, Name bundle, Name name, VideoFades fades = VideoFades());
  static Made PlayVideo(const Ref<VideoClip>& clip, VideoFades fades = VideoFades()) { return PlayVideo(usual, clip, fades); }
  static Made PlayVideo(Name bundle, Name name, VideoFades fades = VideoFades()) { return PlayVideo(usual, bundle, name, fades); }

  Ref<VideoPlayer> m_player;  // null: creates player and cover in its own box, and stays after the film
  Ref<Box> fadeInOutImage;    // a Ground
  Ref<Text> txtWait;          // shown while the film is fetched
  Ref<Slider> progressSlider;
  Ref<Image> progressImage;
  bool autoDestroy = true;
  bool isPlaying = false;  // until the clip has ended; the last fade comes later
  Ref<VideoPlayer> player() const { return m_player; }

  void Play(Name bundle, Name name, VideoFades fades = VideoFades());
  void Play(const Ref<VideoClip>& clip, VideoFades fades = VideoFades());  // clip null: plays the one that m_player has
  void Exit();
  void Pause() { Pause(!m_player->isPaused()); }
  void Pause(bool value);
  void SetPlaySpeed(float value) { m_player->playbackSpeed = value; }
  void SetTime(double value) { m_player->time(value); }
  void SetPlayerPercent(float value) { SetTime(m_player->length() * value); }
  void SetVolume(float volume) { SetVolume(0, volume); }
  void SetVolume(int index, float volume) { m_player->SetDirectAudioVolume(index, volume); }
  void Mute() { SetMute(!m_player->GetDirectAudioMute(0)); }
  void SetMute(bool value) { SetMute(0, value); }
  void SetMute(int index, bool value) { m_player->SetDirectAudioMute(index, value); }
  void M_player_errorReceived(const Ref<VideoPlayer>& source, Name message);

  void onCreate() override;
  void onLate() override;
  void onDisable() override { isPlaying = false; }
  void onDestroy() override;

 private:
  void start(std::string bundle, std::string name, const Ref<VideoClip>& clip, VideoFades fades);
  Routine Show(std::string bundle, std::string name, Ref<VideoClip> clip, VideoFades fades);
  Routine Fetch(std::string bundle, std::string name);
  Routine DoFadeOut(VideoFades fades);
  Routine Fade(Colour colour, float from, float to, float seconds);
  bool runs() const { return isPlaying && m_player->isPlaying(); }

  std::string currentBundleKey;
  Ref<Object> token;  // owns the running routine
};
