// The device that the game runs on: facts about it, and its services. Tests and platforms replace it.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

class Device {
 public:
  virtual ~Device() = default;
  virtual std::string version();   // the game's version, "1.6.0". Raise it if new content doesn't work in older versions
  virtual std::string id();        // created once, and kept
  virtual std::string platform();  // "Linux", "Android"
  virtual std::string hardware();  // maker and model
  virtual std::string software();  // system and version
  virtual std::string processor();
  virtual int cores();
  virtual int64_t frequency();     // kilohertz, 0: not known
  virtual int64_t memory();        // kilobytes
  virtual std::string network();   // "wifi", "4g", … or "none"; on the desktop the preference "network"
  virtual std::string carrier();   // "none": the device is no phone
  virtual std::string locale();    // "en_GB"
  virtual std::string currency();  // "GBP"
  // A setting of the package, on the desktop the preference "meta_" + key. Returns "[key]" if there is none.
  virtual std::string meta(const std::string& key);
  virtual bool silent() { return false; }
  virtual bool savesPower() { return false; }

  virtual std::string clipboard();
  virtual void setClipboard(const std::string& text);
  virtual bool open(const std::string& address);  // in the browser, http and https only; false: it failed

  // Shows a notification after so many seconds, and again after each `every` seconds (0: only once). On the desktop, that happens only
  // while the game runs, or when it next starts. A new notification replaces the one with the same id.
  virtual void notify(int id, double seconds, const std::string& title, const std::string& text, double every = 0);
  virtual void cancelNotifications();
  virtual void nameNotifications(int, const std::string&) {}  // gives a kind of notification the name by which the player can switch it off
  virtual void show(const std::string& title, const std::string& text);  // shows a notification now
};

bool isWebAddress(std::string_view address);  // http or https, without blanks

Device& device();
void setDevice(Device* other);  // null: the real device again
