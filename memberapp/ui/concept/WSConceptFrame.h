#pragma once
#include "common/documents/FrameTitles.h"
#include "platform/ui/Frame.h"
#include "platform/ui/Help.h"

class WSConceptDoc;

// The frame of a concept's plan, or that of its elevation. Closing the frame of the plan closes the document.
class WSConceptFrame : public CMDIChildWnd {
 public:
  enum class Kind { Plan, Elevation };
  explicit WSConceptFrame(Kind kind = Kind::Plan);
  static void LoadElevationFrame(WSConceptDoc& document);
  std::string GetJobTitle() const override;  // such as "Plan1 Joist View, Floor 1"

 protected:
  bool OnHelpInfo(int) override { return ShowHelp("concept"); }
  bool OnCreateClient(const CreateContext& context) override;
  bool OnClose() override;
  void DestroyFrame() override;
  std::string GetContentTitle(const CDocument& document) const override;

 private:
  FrameContent GetContent() const;
  std::string GetPrintedName() const;

  const Kind kind_;
  WSConceptDoc* document_ = nullptr;
};
