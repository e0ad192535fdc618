#pragma once
#include <functional>

#include "common/documents/FrameTitles.h"
#include "common/documents/ResultFiles.h"
#include "platform/ui/Frame.h"

class WSDocument;

inline constexpr ResultFile AllResultFiles[] = {ResultFile::DesignReport, ResultFile::CheckReport, ResultFile::Listing,
                                                ResultFile::VibrationLog, ResultFile::DiagramData};

// The frame around one result of a document: a report, the summary page or the diagrams.
class WSTextFrame : public CMDIChildWnd {
 public:
  // Opens a frame for a result, with the view that `makeView` makes. The view can ask its frame which result to show
  // from OnCreate on. In its constructor, the view has no frame yet.
  static WSTextFrame& LoadTextFrame(WSDocument& document, ResultFile file,
                                    std::function<std::unique_ptr<CView>()> makeView,
                                    std::unique_ptr<CDialogBar> bar = nullptr);
  explicit WSTextFrame(ResultFile file);

  ResultFile GetResultFile() const { return file_; }
  std::string GetJobTitle() const override;    // such as "Beam1 Design Check"
  CDialogBar* GetBar() const { return bar_; }  // null if the frame shows no diagrams

 protected:
  std::string GetContentTitle(const CDocument& document) const override;

 private:
  FrameContent GetContent(const CDocument& document) const;

  ResultFile file_;
  CDialogBar* bar_ = nullptr;
};
