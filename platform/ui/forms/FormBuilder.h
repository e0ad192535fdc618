#pragma once
#include <QButtonGroup>
#include <QGridLayout>
#include <QLineEdit>
#include <functional>

#include "platform/core/Text.h"
#include "platform/ui/forms/FormBody.h"

// One item of the form before it is added to a layout.
struct Placed {
  QWidget* caption = nullptr;
  QWidget* widget = nullptr;
  QLayout* layout = nullptr;  // for an item that is a layout and not a `widget`
  QWidget* unit = nullptr;
  QWidget* spin = nullptr;
  bool captionAbove = false;
  bool wide = false;     // takes the remaining width
  bool tall = false;     // takes the remaining height
  bool frame = false;    // the item is a group or similar, which may fill the width
  bool block = false;    // the item has several controls
  bool compact = false;  // the item keeps its own size
  // The grids at the left edge of a column or group that begin with captions, and the greatest width of these captions.
  std::vector<QGridLayout*> captionGrids = {};
  int captionWidth = 0;
};

// Creates the widgets of one form and their layout.
class FormBuilder {
 public:
  FormBuilder(const CResources& resources, CWnd& owner, FormBody& body)
      : resources_(resources), owner_(owner), body_(body) {}

  void Build(const ResourceItem& form, QWidget* widget);

 private:
  [[noreturn]] void Fail(const ResourceItem& item, const std::string& reason) const;

  int Gap(double lines) const { return LineUnit(parent_, lines); }

  // These functions make rows, columns and groups of items. They are defined in FormLayout.cpp.
  Placed Column(const ResourceItem& container);
  Placed Row(const ResourceItem& container);
  Placed Grid(const ResourceItem& container);
  Placed Buttons(const ResourceItem& container);
  Placed Group(const ResourceItem& item);
  Placed Tabs(const ResourceItem& item);
  Placed Block(const ResourceItem& item);
  Placed Inside(QWidget* widget, const ResourceItem& item);
  void ForEachItem(const ResourceItem& container, const std::function<void(const Placed&)>& place);
  void BeginChoice();
  void ChooseDefaultButton();
  static Placed WithSpin(const Placed& placed);
  Placed Together(const Placed& placed) const;

  Placed Make(const ResourceItem& item);
  void ApplyOptions(const ResourceItem& item, Placed& placed);

  // Creates the object for a numbered widget.
  template <class T>
  T* Register(const ResourceItem& item, QWidget* widget) {
    return Register<T>(item, item.number, widget);
  }
  template <class T>
  T* Register(const ResourceItem& item, int number, QWidget* widget) {
    if (number == ResourceItem::NoNumber) return nullptr;
    auto control = std::make_unique<T>();
    T* result = control.get();
    static_cast<CWnd*>(result)->Attach(widget, false);
    static_cast<CWnd*>(result)->SetParent(&owner_);
    static_cast<CWnd*>(result)->id_ = number;
    if (!body_.controls.emplace(number, std::move(control)).second)
      Fail(item, Format("the number %d stands twice in the form", number));
    return result;
  }

  // Returns a function that reports an event of the control to the form. This function and the next ones, which make
  // single controls, are defined in FormControls.cpp.
  std::function<void()> Teller(const CWnd* control, Notify what);
  std::function<void()> EnterTeller(const CWnd* control);
  void Label(const ResourceItem& item, Placed& placed);
  Placed Text(const ResourceItem& item);
  Placed Edit(const ResourceItem& item);
  void AddSpin(const ResourceItem& item, QLineEdit* edit, Placed& placed);
  Placed Combo(const ResourceItem& item);
  Placed List(const ResourceItem& item);
  void TellRightClicks(QWidget* widget, const CWnd* control);
  Placed Tree(const ResourceItem& item);
  Placed Check(const ResourceItem& item);
  Placed Radio(const ResourceItem& item);
  Placed Button(const ResourceItem& item);
  Placed Link(const ResourceItem& item);
  Placed Icon(const ResourceItem& item);
  Placed Progress(const ResourceItem& item);
  Placed RichText(const ResourceItem& item);
  Placed Area(const ResourceItem& item);
  Placed Space(const ResourceItem&);
  Placed Line(const ResourceItem&);
  Placed Skip(const ResourceItem&) { return {}; }

  const CResources& resources_;
  CWnd& owner_;
  FormBody& body_;
  QWidget* parent_ = nullptr;
  // The group that the next radio button belongs to.
  struct Choice {
    QButtonGroup* buttons = nullptr;
    size_t index = 0;
    bool shared = false;  // true: radio buttons of containers inside this one belong to the group, too
  };
  Choice choice_;
  int depth_ = 0;
};
