// The code behind a screen. `renew` asks the server and draws, and keeps what the player has chosen:
//   void renew() override { api(this, "Mail.get", {}, &Mail::showLetters); }
// It runs as the page opens, and again while it is open (renewal.h). So `OnBeforeShow` sets what the page opens with, such as a tab:
//   void OnBeforeShow() override {
//     tab = as<int>(GetPinelineData().json);
//     renew();
//   }
#pragma once
#include "assets/AssetBundleMBController.h"
#include "ui/views/PageMusic.h"
#include "ui/views/UIView.h"
#include "ui/views/UIViewPipeline.h"

class ViewController : public AssetBundleMBController {
 public:
  Ref<UIView> view;
  std::string bgm;  // the music while it is shown; empty: the music of before plays on
  virtual void OnBeforeShow() { renew(); }
  virtual void renew() {}
  virtual void OnAfterShow() {}
  virtual void OnBeforeHide() {}
  virtual void OnAfterHide() {}
  Any GetPinelineData() const;  // what its view was opened with
  void SetUpCallback();
  void onCreate() override { SetUpCallback(); }

 private:
  void beginMusic();
  void endMusic() { music.stop(); }
  PageMusic music;
};

// Data(value) keeps a value and draws it with UpdateUI, or with UpdateUINull if it is a null record. Records are kept by reference.
template <class T> class DataOwner {
 public:
  using Value = typename Held<T>::Type;
  const Value& Data() const { return _data; }
  void Data(Value value) {
    _data = std::move(value);
    if constexpr (std::is_base_of_v<AnyRef, Value>)
      if (!_data) return UpdateUINull();
    UpdateUI();
  }
  virtual void UpdateUI() {}
  virtual void UpdateUINull() {}

 protected:
  ~DataOwner() = default;
  Value _data{};
};

// The code behind a screen that is opened with a value: class Mail_Detail : public UIViewController<User_mail> draws its letter in
// `UpdateUI`. `renew` doesn't run as the screen opens, only later. Without a type there is no value.
template <class T = void> class UIViewController : public ViewController, public DataOwner<T> {
 public:
  void OnBeforeShow() override {
    typename DataOwner<T>::Value value{};
    if (take(GetPinelineData(), value) || std::is_base_of_v<AnyRef, decltype(value)>) return this->Data(std::move(value));
    this->_data = {};
    this->UpdateUINull();
  }
};
template <> class UIViewController<void> : public ViewController {};
DESCRIBE_TEMPLATE("UIViewController", UIViewController, ViewController);

// The code behind a cell, or a piece of a screen.
template <class T> class UIDataController : public AssetBundleMBController, public DataOwner<T> {
 public:
  virtual Any GetOther() { return {}; }
};
DESCRIBE_TEMPLATE("UIDataController", UIDataController, Component);
template <class C> void showData(const Ref<C>& piece, const typename C::Value& record) {  // without a record the piece is hidden
  show(piece, bool(record));
  if (piece && record) piece->Data(record);
}
