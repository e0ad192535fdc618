#pragma once
#include <map>
#include <memory>
#include <vector>

#include "platform/ui/Form.h"
#include "platform/ui/qt/Toolkit.h"

// Properties of a control's widget: the labels before and behind it.
inline constexpr char CaptionProperty[] = "captionLabel", UnitProperty[] = "unitLabel";
// A control without a caption in a grid takes its name from what stands before its row and above its column.
inline constexpr char RowHeadingProperty[] = "rowHeading", ColumnHeadingProperty[] = "columnHeading";

// Object name of the layout that holds the buttons at the end of a form.
inline constexpr char ButtonRowName[] = "buttonRow";

// The controls of one built form.
struct FormBody {
  int number = 0;
  std::string caption;
  bool exchanging = false;
  bool wide = false, tall = false;  // holds something that gains by a wider, a taller window
  std::map<int, std::unique_ptr<CWnd>> controls;
  std::vector<std::vector<CWnd*>> choices;  // radio buttons that belong together
  QPointer<QWidget> defaultButton;

  const std::vector<CWnd*>* FindChoice(const CWnd* radio) const;
};

void BuildFormBody(const ResourceItem& form, const CResources& resources, CWnd& owner, QWidget* widget, FormBody& body);
