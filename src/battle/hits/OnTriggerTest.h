// A volume of an attack. It keeps track of the colliders that touch it, and reports them to its IOnTriggerTest.
#pragma once
#include "battle/hits/IOnTriggerTest.h"
#include "engine/physics/collider.h"
#include "engine/scene/layers.h"

enum class OnTriggerType { Default, Hit, Blockable };  // only what a Hit volume touches can be struck

class OnTriggerTest : public Component, public ContactListener {
 public:
  Ref<StageObject> owner;
  Ref<IOnTriggerTest> iOnTriggerTest;
  OnTriggerType triggerType = OnTriggerType::Default;
  bool autoSetLayer = true, useCustomLayer = false;
  LayerMask customLayer;
  bool useTriggerStayFixed = false, useTriggerStayUpdate = false;  // Fixed: reports lasting contacts in each step; Update: in each frame
  bool useTriggerExitFixed = false, useTriggerExitUpdate = false;  // Fixed: reports ended contacts a step later; Update: a frame later
  Ref<SceneObject> m_centerTransform;

  const std::vector<Ref<Collider>>& getTriggerList() const { return onTriggerList; }
  void SetTriggerLayer(int layer);
  void AutoSetLayer();
  virtual void InitData();  // looks above this object for the owner and the IOnTriggerTest, unless they are set

  void onCreate() override;
  void onEnable() override;
  void onStart() override;
  void onFixed() override { report(useTriggerStayFixed, useTriggerExitFixed); }
  void onUpdate() override { report(useTriggerStayUpdate, useTriggerExitUpdate); }
  void onDisable() override;
  void onTriggerEnter(const Contact& contact) override;
  void onTriggerExit(const Contact& contact) override { leave(contact.other); }

 private:
  void report(bool stays, bool exits);
  void leave(const Ref<Collider>& other);
  void endContact(const Ref<Collider>& other);
  void UpdateNullOnTriggerEnter();
  void UpdateOnTriggerStaty();
  void UpdateOnTriggerExit();

  std::vector<Ref<Collider>> onTriggerList;       // in contact
  std::vector<Ref<Collider>> onTriggerExitList;   // ended, but not reported yet
  std::vector<Ref<Collider>> nullOnTriggerEnter;  // began before iOnTriggerTest was set
};
