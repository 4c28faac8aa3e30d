// Functions that the fair's games share.
#pragma once
#include "engine/interface/shapes.h"
#include "features/events/pieces.h"
#include "features/events/ports/Port_ActivityYY.h"
#include "framework/Util.h"
#include "ui/blocks/holdTouches.h"

namespace events {

inline Ref<activities::Port_ActivityYY> planPorts() { return port<activities::Port_ActivityYY>(); }

std::string wonText(const std::string& content);            // the prize in a record: awards become names, other words stay
void setWinners(const Ref<Text>& label, std::string text);  // shows a text with player names, which may be in any language
std::string rubiesText(int64_t amount, int size = 30);
void sayRubies(const Ref<Text>& label, int64_t price);            // red if the player has too few
void showGameEnd(const Ref<Text>& label, const Base_plan& plan);  // counts down; empty for a plan without an end

void paintLamp(Painter& to, Vec2 middle, bool lit);

}  // namespace events
