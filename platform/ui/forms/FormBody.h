#pragma once
#include <map>
#include <memory>
#include <vector>

#include "platform/ui/Form.h"
#include "platform/ui/qt/Toolkit.h"

// Properties of a control's widget: the labels before and after it.
inline constexpr char CaptionProperty[] = "captionLabel", UnitProperty[] = "unitLabel";
// A control without a caption in a grid gets its name from the texts at the start of its row and above its column.
inline constexpr char RowHeadingProperty[] = "rowHeading", ColumnHeadingProperty[] = "columnHeading";

// Object name of the layout with the buttons at the end of a form.
inline constexpr char ButtonRowName[] = "buttonRow";

// The controls of one form.
struct FormBody {
  int number = 0;
  std::string caption;
  bool exchanging = false;
  bool wide = false, tall = false;  // a wider or taller window is useful for some control
  std::map<int, std::unique_ptr<CWnd>> controls;
  std::vector<std::vector<CWnd*>> choices;  // groups of radio buttons
  QPointer<QWidget> defaultButton;

  const std::vector<CWnd*>* FindChoice(const CWnd* radio) const;
};

void BuildFormBody(const ResourceItem& form, const CResources& resources, CWnd& owner, QWidget* widget, FormBody& body);
