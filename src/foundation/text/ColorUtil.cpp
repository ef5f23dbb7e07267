/*
 * Looks up interface colors in fixed tables and wraps text in color tags. The functions that
 * return a Color share Pick, which answers an index outside the table with a default Color; those
 * that return strings each treat such input in their own way.
 */
#include "foundation/text/ColorUtil.h"

#include <algorithm>
#include <iterator>

using engine::Color;

namespace {

// kCount is deduced from the array, so the bound follows when a table grows.
template <size_t kCount>
Color Pick(const uint32_t (&colors)[kCount], int index) {
  return index >= 0 && index < int(kCount) ? Color::Hex(colors[index]) : Color();
}

}  // namespace

Color ColorUtil::GetGradeColor(int grade) {
  static const uint32_t colors[] = {0xc7c7c7, 0x48affe, 0xcc5fff, 0xfdb53e, 0xFF2B2B};
  // Grades count from 1: grade 5 takes the last color, while 0 and 6 get the default.
  return Pick(colors, grade - 1);
}

Color ColorUtil::GetTypeColor(RuneType attr) {
  static const uint32_t colors[] = {0xFF2222, 0x1E5EDD, 0xFFD90A, 0xaa4fff};
  // The index is the enum's value itself, without the shift that SkillType needs.
  return Pick(colors, static_cast<int>(attr));
}

Color ColorUtil::GetTypeColor(SkillType attr) {
  // The last two colors stand in the opposite order to those of RuneType, so the tables can't be
  // shared.
  static const uint32_t colors[] = {0xFF2222, 0x1E5EDD, 0xaa4fff, 0xFFD90A};
  // The value 1 takes the first color, and 0 gets the default.
  return Pick(colors, static_cast<int>(attr) - 1);
}

Color ColorUtil::GetDpsUIColor(int id) {
  static const uint32_t colors[] = {0xC30000, 0xD95A00, 0xFF9E00, 0x489C00,
                                    0x00C39B, 0x0085C3, 0x0036C3, 0xA800C3};
  return Pick(colors, id);
}

std::string ColorUtil::GetDifficultyColorString(int diff) {
  static const char* const colors[] = {"#B6F200", "#FFFF00", "#FFD500", "#FFAA00", "#FF8000",
                                       "#F25100", "#E60000", "#F2007A", "#E600C0", "#C000E6",
                                       "#9900E6", "#8000FF", "#6423E6", "#4423E6", "#2344E6",
                                       "#0055FF", "#0073E6", "#0099E6", "#00C0E6", "#00E2E6"};
  // Counts from 0 and clamps: -1 gives the first color, 25 the last of the twenty.
  return colors[std::clamp(diff, 0, int(std::size(colors)) - 1)];
}

std::string ColorUtil::GetAdditionalColorString(float weight) {
  // Dark enough for the light panels that they stand on.
  static const char* const colors[] = {"#6B6478", "#A87400", "#D9480F", "#D60000",
                                       "#8A3FD0", "#0B86A8", "#C77700"};
  // Only the whole weights 1 to 7 match, which a float holds exactly; 2.5 or 8 gives an empty
  // string.
  for (int i = 0; i < int(std::size(colors)); ++i)
    if (weight == float(i + 1)) return colors[i];
  return "";
}

std::string ColorUtil::GetRankingColorString(int ranking) {
  // The bounds are exclusive and tested from the highest down: 251 stops here, 250 falls to the
  // next line. At the end, 6 to 10 share one color and everything below 6 the other.
  if (ranking > 250) return "#FFD90A";
  if (ranking > 200) return "#FF6033";
  if (ranking > 150) return "#FF0000";
  if (ranking > 100) return "#9b4be0";
  if (ranking > 50) return "#FF0055";
  if (ranking > 10) return "#77FFFF";
  return ranking < 6 ? "#5381FD" : "#00AE20";
}

std::string UETool::ConvertToColorRichText(Color color, const std::string& str) {
  return ConvertToColorRichText(color.ToHex(), str);
}

std::string UETool::ConvertToColorRichText(const std::string& color, const std::string& str) {
  return "<color=" + color + ">" + str + "</color>";
}
