#pragma once
#include <functional>

#include "common/documents/ResultFiles.h"
#include "platform/ui/Frame.h"

class WSDocument;

inline constexpr ResultFile AllResultFiles[] = {ResultFile::DesignReport, ResultFile::CheckReport, ResultFile::Listing,
                                                ResultFile::VibrationLog, ResultFile::DiagramData};

// The frame around one result of a document: a report, the summary page or the diagrams.
class WSTextFrame : public CMDIChildWnd {
 public:
  // Opens a frame with this view for a result. From OnCreate on, the view may ask its frame which result it shows.
  static WSTextFrame& LoadTextFrame(WSDocument& document, ResultFile file,
                                    std::function<std::unique_ptr<CView>()> makeView,
                                    std::unique_ptr<CDialogBar> bar = nullptr);
  explicit WSTextFrame(ResultFile file);

  ResultFile GetResultFile() const { return file_; }
  CDialogBar* GetBar() const { return bar_; }  // null if the frame shows no diagrams

 protected:
  std::string GetContentTitle(const CDocument& document) const override;

 private:
  ResultFile file_;
  CDialogBar* bar_ = nullptr;
};
