#include "analysis/Importance.h"

float GetStrengthImportance(ImportanceCategory category, WMemberLoadType type) {
  constexpr float byCategoryAndType[5][8] = {{1, 1, 0.8f, 0.8f, 1, 1, 0.8f, 1},
                                             {1, 1, 1, 1, 1, 1, 1, 1},
                                             {1, 1, 1.15f, 1.15f, 1, 1, 1.3f, 1},
                                             {1, 1, 1.25f, 1.25f, 1, 1, 1.5f, 1},
                                             {1, 1, 1, 1, 1, 1, 1, 1}};
  return byCategoryAndType[static_cast<int>(category)][static_cast<int>(type)];
}

float GetServiceImportance(ImportanceCategory category, WMemberLoadType type) {
  if (type == WMemberLoadType::Wind) return 0.75f;
  return type == WMemberLoadType::Snow && category != ImportanceCategory::NormalPart9Snow ? 0.9f : 1;
}

const char* GetImportanceName(ImportanceCategory category) {
  constexpr const char* names[] = {"Low", "Normal", "High", "Post-disaster", "Normal, Part 9 Snow"};
  return names[static_cast<int>(category)];
}
