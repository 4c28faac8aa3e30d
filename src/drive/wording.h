// Puts single texts, pictures and figures into words.
#pragma once
#include <string>

#include "engine/draw/texts.h"

class PersonModel;
class SceneObject;

std::string steady(const std::string& text, bool inFight);
std::string wordsOf(std::string_view text, const Look& look, bool plain);
std::string pictureName(std::string_view name, Colour tint);
std::string modelName(const SceneObject& made);  // the name of its template
std::string figureName(const PersonModel& person);
