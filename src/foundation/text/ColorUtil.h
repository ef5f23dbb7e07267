/*
 * Declares lookups from a grade, type, id, difficulty, weight or ranking to a colour, given either
 * as an engine::Color or as a string, and helpers that take a colour in either form together with
 * a text.
 */
#pragma once

#include <string>

#include "engine/math/Color.h"

// With the underlying type fixed, these enums can be passed by value here without their
// enumerators.
enum class RuneType : int;
enum class SkillType : int;

// The game's colour schemes. What they don't know is white, or no text.
struct ColorUtil {
  static engine::Color GetGradeColor(int grade);
  static engine::Color GetTypeColor(RuneType attr);
  static engine::Color GetTypeColor(SkillType attr);
  static engine::Color GetDpsUIColor(int id);
  static std::string GetDifficultyColorString(int diff);
  static std::string GetAdditionalColorString(float weight);
  static std::string GetRankingColorString(int ranking);
};

struct UETool {
  static std::string ConvertToColorRichText(engine::Color color, const std::string& str);
  static std::string ConvertToColorRichText(const std::string& color, const std::string& str);
};
