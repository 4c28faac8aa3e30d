// The film of a hero's skill, with its controls. It is downloaded once and kept.
#pragma once
#include "data/heroes/Base_skill.h"
#include "engine/io/http.h"
#include "engine/video/player.h"
#include "ui/views/UIViewController.h"

namespace skills {

class HeroPetMovieController : public UIDataController<Base_skill_aoyiopen> {
 public:
  Ref<Box> movieImage;
  Ref<Button> BtnPlay, BtnPause;
  Ref<Slider> movieSlider, volumeSlider;
  Ref<Text> movieTime;

  void SetData(const Ref<Base_skill_aoyiopen>& data, bool isShow);
  void Init();  // uses the film in the asset bundle
  void MoviePlay();
  void MoviePause();
  void ChangeVolume();
  static std::string timeText(double seconds);             // seconds and tenths
  static std::string localCopy(const std::string& video);  // empty: not a valid file name

  void onEnable() override;
  void onUpdate() override;
  void onDisable() override;

 private:
  Ref<VideoPlayer> player();
  void download(const std::string& path);
  void openFile(const std::string& path);
  void stand(const Ref<VideoClip>& clip);
  void showButtons();
  void tellMissing(int status) const;

  Ref<VideoPlayer> videoPlayer;
  Ref<HttpRequest> request;
  bool isPlay = false;
};

}  // namespace skills
