#include "layoutapp/document/LayoutContent.h"

const WLLevelPicture* LayoutContent::GetPicture(int ofLevel) const {
  const size_t index = ofLevel - 1;
  return index < pictures.size() && pictures[index].IsGiven() ? &pictures[index] : nullptr;
}
