#include "common/documents/FrameTitles.h"

#include "platform/core/Path.h"
#include "platform/core/StringTable.h"

namespace {

constexpr int Any = -1;
constexpr int Concept = static_cast<int>(DocumentKind::Concept), Beam = static_cast<int>(DocumentKind::Beam),
              Column = static_cast<int>(DocumentKind::Column);

struct TitleRow {
  int view, document, member, subView, text;
};
// The first row that matches the content gives the title.
constexpr TitleRow titles[] = {
    {2, Any, Any, Any, 149},      {3, Any, Any, Any, 151},     {4, Column, 4, Any, 152},
    {4, Column, 10, Any, 7568},   {4, Column, Any, Any, 153},  {4, Any, Any, Any, 169},
    {5, Any, Any, Any, 262},      {6, Beam, 6, Any, 154},      {6, Beam, 7, Any, 155},
    {6, Beam, 8, Any, 7569},      {6, Beam, 9, Any, 7570},     {6, Beam, Any, Any, 0},
    {6, Any, Any, Any, 187},      {7, Any, Any, Any, 261},     {11, Concept, Any, Any, 188},
    {11, Beam, Any, 1, 4},        {11, Column, Any, 1, 4},     {11, Beam, 6, 2, 1496},
    {11, Beam, 6, Any, 156},      {11, Beam, Any, 2, 488},     {11, Beam, 8, Any, 1630},
    {11, Beam, 9, Any, 1629},     {11, Beam, Any, Any, 323},   {11, Column, 4, Any, 189},
    {11, Column, 10, Any, 1628},  {11, Column, Any, Any, 327}, {12, Any, Any, Any, 396},
    {13, Concept, Any, Any, 158}, {13, Any, Any, Any, 157},    {14, Concept, Any, Any, 158},
    {14, Any, Any, Any, 157},     {15, Any, Any, Any, 159},    {16, Any, Any, Any, 166},
    {17, Any, 6, Any, 167},       {17, Any, 7, Any, 328},      {17, Any, 8, Any, 1632},
    {17, Any, 9, Any, 1633},      {17, Any, Any, Any, 0},      {18, Any, 4, Any, 168},
    {18, Any, 10, Any, 1631},     {18, Any, Any, Any, 329},    {25, Any, Any, Any, 390},
    {26, Any, Any, Any, 391},     {27, Any, Any, Any, 64206},
};

}  // namespace

std::string GetContentName(const FrameContent& content) {
  const auto fits = [](int wanted, int value) { return wanted == Any || wanted == value; };
  for (const TitleRow& row : titles) {
    if (row.view == content.view && fits(row.document, static_cast<int>(content.document)) &&
        fits(row.member, content.member) && fits(row.subView, content.subView))
      return LoadText(row.text);
  }
  return {};
}

std::string MakeJobTitle(std::string_view document, const FrameContent& content) {
  const std::string name = GetContentName(content);
  return std::string(document) + (name.empty() ? "" : " " + name);
}

std::string MakeFrameTitle(std::string_view caption, const FrameContent& content) {
  std::string title = GetFileName(caption);
  if (const size_t colon = title.rfind(':'); colon != std::string::npos) title.resize(colon);
  const std::string name = GetContentName(content);
  return name.empty() ? title : title + ": " + name;
}
