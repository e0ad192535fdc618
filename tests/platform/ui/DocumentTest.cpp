#include <gtest/gtest.h>

#include <filesystem>

#include "platform/core/Errors.h"
#include "platform/core/Path.h"
#include "platform/core/Text.h"
#include "platform/ui/CommandWatch.h"
#include "platform/ui/Dialog.h"
#include "platform/ui/driver/Driver.h"
#include "platform/ui/driver/RandomUser.h"
#include "platform/ui/frames/LogOut.h"
#include "platform/ui/qt/Posted.h"
#include "tests/ExpectedDefects.h"
#include "tests/Folders.h"
#include "tests/platform/ui/MiniProgram.h"

namespace {

class MiniProgramTest : public testing::Test {
 protected:
  void SetUp() override {
    std::filesystem::remove_all(folder_);
    std::filesystem::create_directories(folder_);
    ASSERT_TRUE(app_.Start({}));
  }
  template <class View>
  View& Find(int row = 0) {
    for (CView* view : GetMain().MDIGetActive()->GetViews())
      if (auto* found = dynamic_cast<View*>(view); found && row-- == 0) return *found;
    throw SuiteError("no such view");
  }
  CMDIFrameWnd& GetMain() { return static_cast<CMDIFrameWnd&>(*app_.GetMainWnd()); }
  std::string Title() { return GetMain().MDIGetActive()->GetWindowText(); }

  const std::string folder_ = BuildPath("mini");
  MiniApp app_;
};

TEST_F(MiniProgramTest, EditsSavesAndReopens) {
  Driver user(GetMain());
  EXPECT_THROW(user.Choose(ID_FILE_SAVE), SuiteError);  // no document is open
  user.Choose(ID_FILE_NEW);
  EXPECT_THROW(user.Choose(33001), SuiteError);  // there are no loads to remove
  Driver form = user.In(Find<BeamForm>());
  form.Type(101, "Roof beam\t").Type(102, "6.5\t");
  user.Choose(33000).Press("Ctrl+L").Settle();
  EXPECT_EQ(form.Text(104), "2 loads");
  user.Grab(BuildPath("mini.png"));

  const BeamDrawing& drawing = Find<BeamDrawing>();
  const auto isName = [](const DrawnItem& item) { return item.text == "Roof beam"; };
  EXPECT_EQ(std::count_if(drawing.lastDrawn.begin(), drawing.lastDrawn.end(), isName), 1);
  EXPECT_TRUE(drawing.GetDocument()->IsModified());

  ScriptedFiles files{folder_ + "/roof v1.2"};
  user.Press("Ctrl+S");
  EXPECT_FALSE(drawing.GetDocument()->IsModified());
  EXPECT_EQ(app_.GetRecentFiles(), std::vector{folder_ + "/roof v1.2.tbm"});
  user.Choose(ID_FILE_CLOSE);
  EXPECT_EQ(GetMain().MDIGetActive(), nullptr);

  app_.OpenDocumentFile(folder_ + "/roof v1.2.tbm");
  user.Settle();
  form = user.In(Find<BeamForm>());
  EXPECT_EQ(form.Text(101) + "," + form.Text(102) + "," + form.Text(104), "Roof beam,6.5,2 loads");
  user.Choose(33001);
  EXPECT_EQ(form.Text(104), "0 loads");
}

TEST_F(MiniProgramTest, AFileThatAnotherProgramChangedIsReplacedOnlyAfterAQuestion) {
  Driver user(GetMain());
  const std::string path = folder_ + "/shared.tbm";
  std::string abandoned, ofOther = path + ".2147483646.another container.new";
  SaveFile(path, {}, [&](const std::string& written) {
    abandoned = ReplaceAll(written, Format(".%d.", getpid()), ".2147483646.");
  });
  RemoveFile(path);
  SaveTextFile(abandoned, "left by a program that was killed");
  SaveTextFile(ofOther, "being written");
  ScriptedFiles files{path};
  ScriptedUser answers{Answer::No, Answer::Yes};
  user.Choose(ID_FILE_NEW).Choose(ID_FILE_SAVE).Choose(ID_FILE_SAVE);
  EXPECT_TRUE(answers.asked.empty());
  EXPECT_FALSE(FileExists(abandoned));
  EXPECT_TRUE(FileExists(ofOther));

  SaveTextFile(path, "the other's work");
  user.Choose(ID_FILE_SAVE);
  EXPECT_EQ(ReadTextFile(path), "the other's work");
  user.Choose(ID_FILE_SAVE).Choose(ID_FILE_SAVE);
  EXPECT_NE(ReadTextFile(path), "the other's work");
  EXPECT_EQ(answers.asked.size(), 2u);
}

// A colleague saves the open file, or its folder is no longer there. A copy with another inode isn't a change.
TEST_F(MiniProgramTest, AnOpenFileFollowsWhatAnotherProgramSaved) {
  Driver user(GetMain());
  const std::string path = folder_ + "/shared.tbm";
  const auto name = [&] { return user.In(Find<BeamForm>()).Text(101); };
  ScriptedFiles files{path};
  user.Choose(ID_FILE_NEW).In(Find<BeamForm>()).Type(101, "Old\t");
  user.Choose(ID_FILE_SAVE);
  const std::vector<uint8_t> old = ReadFile(path);
  user.In(Find<BeamForm>()).Type(101, "Renamed\t");
  user.Choose(ID_FILE_SAVE);

  const auto time = std::filesystem::last_write_time(path);
  const CDocument* shown = Find<BeamForm>().GetDocument();
  SaveFile(path, ReadFile(path));
  std::filesystem::last_write_time(path, time);
  EXPECT_EQ(app_.OpenDocumentFile(path), shown);
  user.Choose(ID_FILE_SAVE);

  SaveFile(path, old);
  ASSERT_TRUE(app_.OpenDocumentFile(path));
  EXPECT_EQ(name(), "Old");

  std::filesystem::remove(path);
  EXPECT_TRUE(app_.OpenDocumentFile(path));
  EXPECT_EQ(name(), "Old");
  ScriptedUser answers{Answer::No, Answer::Yes};
  user.Choose(ID_FILE_SAVE);
  EXPECT_FALSE(FileExists(path));
  user.Choose(ID_FILE_SAVE);
  EXPECT_EQ(ReadFile(path), old);
  EXPECT_EQ(answers.asked.size(), 2u);
}

TEST_F(MiniProgramTest, ALinkThatTakesTheFilesPlaceIsReplaced) {
  Driver user(GetMain());
  const std::string path = folder_ + "/shared.tbm", letter = folder_ + "/letter";
  SaveTextFile(letter, "private");
  ScriptedFiles files{path};
  ScriptedUser answers{Answer::Yes};
  user.Choose(ID_FILE_NEW).Choose(ID_FILE_SAVE);
  RemoveFile(path);
  std::filesystem::create_symlink(letter, path);
  user.Choose(ID_FILE_SAVE);
  EXPECT_EQ(ReadTextFile(letter), "private");
  EXPECT_FALSE(std::filesystem::is_symlink(path));
  ASSERT_EQ(answers.asked.size(), 1u);
  EXPECT_NE(answers.asked[0].text.find(letter), std::string::npos);
}

TEST_F(MiniProgramTest, NoDocumentIsSavedOverAnotherThatIsOpen) {
  Driver user(GetMain());
  const std::string path = folder_ + "/first.tbm";
  ScriptedFiles files{path, path};
  ScriptedUser told;
  const auto makeAndSave = [&](const char* name) {
    user.Choose(ID_FILE_NEW).In(Find<BeamForm>()).Type(101, name);
    user.Choose(ID_FILE_SAVE);
    return ReadFile(path);
  };
  const std::vector<uint8_t> first = makeAndSave("First\t");
  EXPECT_EQ(makeAndSave("Second\t"), first);
  ASSERT_EQ(told.asked.size(), 1u);
  EXPECT_TRUE(told.asked[0].text.starts_with("first.tbm is open."));
  EXPECT_TRUE(Find<BeamForm>().GetDocument()->IsModified());
}

TEST_F(MiniProgramTest, ATextThatTheFileCannotStoreIsNotSavedWithErrors) {
  Driver user(GetMain());
  ScriptedFiles files{folder_ + "/spruce.tbm"};
  ScriptedUser told;
  user.Choose(ID_FILE_NEW).In(Find<BeamForm>()).Type(101, "Świerk\t");
  user.Choose(ID_FILE_SAVE);
  ASSERT_EQ(told.asked.size(), 1u);
  EXPECT_TRUE(told.asked[0].text.starts_with("\"Świerk\" cannot be saved"));
  EXPECT_FALSE(FileExists(folder_ + "/spruce.tbm"));
}

TEST_F(MiniProgramTest, AnExceptionInAMouseHandlerIsReportedAndTheDocumentStays) {
  struct Faulty : CWnd {
    void OnLButtonDown(const MousePress&) override { throw std::out_of_range("no such span"); }
  };
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW).Choose(33000);
  Faulty picture;
  picture.CreateCanvas(Find<BeamDrawing>());
  ScriptedUser told;
  ExpectedDefects defects;
  user.Settle().In(picture).ClickAt({5, 5});
  ASSERT_EQ(told.asked.size(), 1u);
  EXPECT_NE(told.asked[0].text.find("no such span"), std::string::npos);
  EXPECT_TRUE(Find<BeamDrawing>().GetDocument()->IsModified());
  Find<BeamForm>().SetDlgItemText(9999, "nowhere");
  EXPECT_EQ(defects.reported.size(), 2u);
}

TEST_F(MiniProgramTest, AsksBeforeUnsavedWorkIsClosed) {
  Driver user(GetMain());
  user.Choose(33010).In(Find<NoteView>()).Type(201, "Ask the client");
  user.Choose(ID_FILE_NEW);
  user.Choose(33000);
  {
    ScriptedUser answers{Answer::Cancel};
    user.Choose(ID_FILE_CLOSE);
    ASSERT_EQ(answers.asked.size(), 1);
    EXPECT_EQ(answers.asked[0].text, "Save changes to Beam1?");
    EXPECT_NE(GetMain().MDIGetActive(), nullptr);  // the user chose Cancel, so the document stays open
    EXPECT_EQ(Find<BeamForm>().GetBeam().loads.size(), 1);
  }
  {
    ScriptedUser answers{Answer::No, Answer::Cancel};  // one question for the beam, one for the note
    user.Choose(ID_APP_EXIT);
    EXPECT_EQ(answers.asked.size(), 2);
    EXPECT_TRUE(GetMain().IsWindowVisible());
  }
  ScriptedUser answers{Answer::No, Answer::Yes};
  ScriptedFiles files{folder_ + "/note.tnt"};
  user.Choose(ID_APP_EXIT);
  EXPECT_FALSE(GetMain().IsWindowVisible());
  EXPECT_TRUE(FileExists(folder_ + "/note.tnt"));
}

TEST_F(MiniProgramTest, ALogOutAsksOnceAboutUnsavedWork) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW);
  user.Choose(33000);
  {
    ScriptedUser answers{Answer::Cancel};
    EXPECT_FALSE(LogOut::Ask());
  }
  {
    ScriptedUser answers{Answer::No};
    EXPECT_TRUE(LogOut::Ask());
    EXPECT_TRUE(Find<BeamForm>().GetDocument()->IsModified());
  }
  {
    // Another program cancels the log-out, and the user continues to work until the next one.
    user.In(Find<BeamForm>()).Type(101, "Hip\t");
    ScriptedUser answers{Answer::Cancel};
    LogOut::End();
    EXPECT_EQ(answers.asked.size(), 1);
    EXPECT_TRUE(Find<BeamForm>().GetDocument()->IsModified());
  }
  ScriptedUser answers{Answer::No};
  EXPECT_TRUE(LogOut::Ask());
  LogOut::End();
  EXPECT_EQ(answers.asked.size(), 1);
  EXPECT_FALSE(GetMain().IsWindowVisible());
}

TEST_F(MiniProgramTest, SavesWhatWasTypedLast) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW);
  CDocument* document = Find<BeamForm>().GetDocument();
  user.In(Find<BeamForm>()).Type(101, "Hip");
  ScriptedFiles files{folder_ + "/hip.tbm"};
  user.Press("Ctrl+S");
  EXPECT_EQ(static_cast<BeamDocument*>(document)->name, "Hip");
  user.In(Find<BeamForm>()).Type(101, "Valley");
  ScriptedUser answers{Answer::Cancel};
  user.Choose(ID_FILE_CLOSE);
  EXPECT_EQ(answers.asked.size(), 1);  // the typed text counts as a change
}

TEST_F(MiniProgramTest, TheTabKeyDoesNotGoToADocumentBehind) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW);
  const BeamForm& behind = Find<BeamForm>();
  user.Choose(33010);
  NoteView& note = Find<NoteView>();
  note.ShowDlgItem(201, false);  // leaves one control, so that the key leads out of this document
  for (const char* key : {"Shift+Tab", "Tab"}) {
    user.In(note).Click(202).Press(key);
    EXPECT_FALSE(behind.HasFocus()) << key;
    EXPECT_EQ(GetMain().MDIGetActive(), note.GetParentFrame()) << key;
  }
}

TEST_F(MiniProgramTest, TheKeysOfCommandsWorkWhileAHelperWindowHasTheFocus) {
  Driver(GetMain()).Choose(ID_FILE_NEW);
  CDialog helper(210, &GetMain());
  helper.Create();
  helper.ShowWindow();
  Driver(helper).Click(212).Press("Ctrl+L");  // adds a load
  EXPECT_EQ(Find<BeamForm>().GetBeam().loads.size(), 1u);
  EXPECT_TRUE(helper.HasFocus());
}

TEST_F(MiniProgramTest, EscapeReturnsToTheTextBeforeTheTyping) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW);
  BeamForm& view = Find<BeamForm>();
  Driver form = user.In(view);
  form.Type(102, "7").Press("Escape").Click(101);
  EXPECT_EQ(view.GetBeam().span, 4);
  form.Type(102, "7\t").Type(102, "8").Press("Escape").TypeKeys("9\t");  // what is typed next replaces the 7
  EXPECT_EQ(view.GetBeam().span, 9);

  user.Choose(33010);
  Driver note = user.In(Find<NoteView>());
  note.Choose(202, "Floor").Type(202, "Porch").Press("Escape");
  EXPECT_EQ(note.Text(202), "Floor");
}

TEST_F(MiniProgramTest, AFileThatIsDroppedOnAFieldIsOpened) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW);
  const std::string path = folder_ + "/Hip.tbm";
  EXPECT_TRUE(Find<BeamForm>().GetDocument()->OnSaveDocument(path));
  for (const int field : {201, 202}) {
    user.Choose(33010);
    user.In(*Find<NoteView>().GetDlgItem(field)).DropFiles({path});
    EXPECT_EQ(Find<BeamForm>().GetDocument()->GetPathName(), path) << field;
    user.Choose(ID_FILE_CLOSE).Choose(ID_FILE_CLOSE);
  }
}

TEST_F(MiniProgramTest, CommandsAreNamedTickedAndHiddenByTheirHandlers) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW);
  EXPECT_FALSE(user.IsOffered(33004));  // a command of the drawing, but the form is active
  user.In(Find<BeamDrawing>()).ClickAt({40, 40});
  EXPECT_EQ(user.Caption(33004) + "," + user.Caption(33005), "Half size,");
  user.Choose(33004);
  EXPECT_EQ(user.Caption(33004), "Half size (now)");
  EXPECT_TRUE(GetMain().QueryCommand(33004).checked);
  EXPECT_FALSE(GetMain().QueryCommand(33003).checked);
  user.In(Find<BeamForm>()).Type(102, "12\t");
  user.In(Find<BeamDrawing>()).ClickAt({40, 40});
  EXPECT_EQ(user.Caption(33005), "Quarter size");
}

// A bar with a handler for one of its buttons. The other buttons are commands, which the active view handles.
class LoadBar : public CDialogBar {
 public:
  LoadBar() : CDialogBar(210) {
    On(212, Notify::Clicked, [this] { SetDlgItemText(213, "counted"); });
  }
};

TEST_F(MiniProgramTest, DialogBarsFollowTheCommandsOfTheActiveView) {
  CDialogBar& bar = GetMain().AddDialogBar(std::make_unique<LoadBar>());
  Driver user(GetMain());
  Driver loads = user.In(bar);
  user.Settle();
  EXPECT_FALSE(loads.IsEnabled(33000));  // no document is open
  loads.Click(212);
  EXPECT_EQ(loads.Text(213), "counted");
  user.Choose(ID_FILE_NEW);
  EXPECT_TRUE(loads.IsEnabled(33000));
  EXPECT_FALSE(loads.IsEnabled(33001));
  loads.Click(33000);
  EXPECT_TRUE(loads.IsEnabled(33001));
  EXPECT_EQ(Find<BeamForm>().GetBeam().loads.size(), 1);
  user.Grab(BuildPath("bar.png"));
  bar.ShowWindow(false);
  user.Settle();
  EXPECT_FALSE(loads.IsShown(33000));
}

TEST_F(MiniProgramTest, APaneCanShowAnotherViewAndADocumentASecondWindow) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW);
  CDocument* document = Find<BeamDrawing>().GetDocument();
  user.In(Find<BeamDrawing>()).DoubleClickAt({40, 40});
  EXPECT_EQ(document->GetViews().size(), 2);
  EXPECT_EQ(Find<BeamWords>().updates, 2);
  EXPECT_THROW(user.Choose(33000), SuiteError);  // a command of the form, which isn't active now
  user.In(Find<BeamForm>()).Click(33000);
  EXPECT_EQ(Find<BeamWords>().updates, 3);
  user.In(Find<BeamWords>()).ClickAt({40, 40});
  EXPECT_EQ(Find<BeamDrawing>().GetDocument(), document);

  // Opens a second window of the same document. One of the two windows can be closed without a question.
  user.Choose(ID_WINDOW_NEW);
  ASSERT_EQ(GetMain().GetChildren().size(), 2);
  EXPECT_EQ(document->GetViews().size(), 4);
  user.Choose(ID_WINDOW_TILE_HORZ);
  const CRect upper = GetMain().GetChildren()[0]->GetWindowRect(), lower = GetMain().GetChildren()[1]->GetWindowRect();
  EXPECT_LE(upper.bottom, lower.top);
  EXPECT_EQ(upper.left, lower.left);
  user.Grab(BuildPath("tiled.png"));
  const CMDIChildWnd* second = GetMain().MDIGetActive();
  user.Press("Ctrl+F6");
  EXPECT_NE(GetMain().MDIGetActive(), second);
  user.Press("Ctrl+F4");
  EXPECT_EQ(GetMain().GetChildren().size(), 1);
  EXPECT_TRUE(document->IsModified());
}

TEST_F(MiniProgramTest, ReturningToAWindowFocusesItsLastControl) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW);
  BeamForm& form = Find<BeamForm>();
  user.In(form).Click(101);
  user.Choose(ID_FILE_NEW);
  for (int i = 0; i < 2; ++i) {
    user.Press("Ctrl+F6");
    EXPECT_EQ(form.GetFocus(), form.GetDlgItem(101));
    user.Press("Ctrl+F6");
    EXPECT_FALSE(form.HasFocus());
  }
}

TEST_F(MiniProgramTest, AMinimisedWindowKeepsItsDocuments) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW);
  const CMDIChildWnd* beam = GetMain().MDIGetActive();
  user.In(Find<BeamForm>()).Type(102, "6");
  GetMain().SetIconic(true);
  user.Settle();
  EXPECT_EQ(GetMain().MDIGetActive(), beam);
  EXPECT_TRUE(user.IsOffered(33000));
  EXPECT_EQ(Find<BeamForm>().GetDlgItem(102)->GetWindowText(), "6");

  // A file that has taken long to open is shown later.
  app_.SendCommand(33010);
  user.Settle();
  EXPECT_NE(GetMain().MDIGetActive(), beam);
  GetMain().SetIconic(false);
  user.Settle();
  ASSERT_NE(GetMain().MDIGetActive(), beam);
  EXPECT_EQ(Title(), "Note1");
  EXPECT_FALSE(user.IsOffered(33000));
  user.In(Find<NoteView>()).Type(201, "Ask the client");

  GetMain().SetIconic(true);
  user.Settle();
  ScriptedUser answers{Answer::No};
  GetMain().MDIGetActive()->CloseWindow();
  user.Settle();
  EXPECT_EQ(GetMain().MDIGetActive(), beam);
  GetMain().SetIconic(false);
  user.Settle();
  EXPECT_EQ(GetMain().MDIGetActive(), beam);
  EXPECT_TRUE(user.IsOffered(33000));
}

TEST_F(MiniProgramTest, AMinimisedWindowStaysMarkedAsModified) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW).Choose(ID_WINDOW_TILE_HORZ);
  user.In(Find<BeamForm>()).Type(102, "6\t");
  const std::string title = GetMain().GetWindowText();
  EXPECT_NE(title.find('*'), title.npos) << title;
  GetMain().SetIconic(true);
  user.Settle();
  EXPECT_EQ(GetMain().GetWindowText(), title);
  GetMain().SetIconic(false);
  user.Settle();
  EXPECT_EQ(GetMain().GetWindowText(), title);
}

// Runs `work`, while a random user answers questions and restores minimised windows. Returns what the user did.
std::string AnswerAtRandom(int events, const std::function<void()>& work) {
  std::string told;
  bool begun = false;
  const RandomUser user{.folder = "",
                        .tell = [&](const std::string& event) { told += event.substr(0, 7) + "; "; },
                        .rest =
                            [&] {
                              if (!std::exchange(begun, true)) work();
                            }};
  user.Work(events);
  return told;
}

TEST_F(MiniProgramTest, AMessageWaitsForAMinimisedWindow) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW);
  GetMain().SetIconic(true);
  user.Settle();
  EXPECT_EQ(AnswerAtRandom(2, [] { TellUser("The design is ready"); }), "restore; answer ; ");
  EXPECT_FALSE(GetMain().IsIconic());
  user.Settle();
  EXPECT_TRUE(GetMain().HasFocus());  // keys go to this window again

  // A user who closes the window in the task bar is asked at once.
  Find<BeamForm>().GetBeam().SetModifiedFlag();
  GetMain().SetIconic(true);
  user.Settle();
  EXPECT_EQ(AnswerAtRandom(1, [&] { GetMain().CloseWindow(); }).substr(0, 6), "answer");
  EXPECT_FALSE(GetMain().IsIconic());
}

// A drawing with rulers. It is 100 by 50 inches in size, in units of 1/100 in, with y upwards.
class RuledView : public CScrollView {
 public:
  struct Ruler : CWnd {
    explicit Ruler(RuledView& view) : view(view) {}
    void OnPaint(CDC&) override { start = view.GetDeviceScrollPosition(); }
    RuledView& view;
    CPoint start;
  };
  Ruler *top = nullptr, *left = nullptr;
  CPoint pressed;

 protected:
  void OnCreate() override {
    auto above = std::make_unique<Ruler>(*this), beside = std::make_unique<Ruler>(*this);
    top = above.get(), left = beside.get();
    SetScrollSizes(MapMode::LoEnglish, {10000, 5000});
    SetRulers(std::move(above), std::move(beside), 20);
  }
  void OnLButtonDown(const MousePress& press) override { pressed = ToLogical(press.point); }
};

TEST_F(MiniProgramTest, ScrollsADrawingUnderItsRulersAndOpensInputBesideIt) {
  CFrameWnd frame;
  frame.LoadFrame(0);
  auto made = std::make_unique<RuledView>();
  RuledView& view = *made;
  frame.SetClientView(std::move(made), nullptr);
  frame.ActivateFrame();
  Driver user(frame);
  user.Settle();
  EXPECT_EQ(view.GetScrollPosition(), CPoint(0, 0));
  view.ScrollToPosition({2500, -1250});
  user.Settle();
  EXPECT_EQ(view.top->start, CPoint(2400, 1200));  // 25 in and 12.5 in, at 96 pixels per inch
  EXPECT_EQ(view.left->start, CPoint(2400, 1200));
  EXPECT_EQ(view.GetScrollPosition(), CPoint(2500, -1250));
  user.In(view).ClickAt({2496, 1296});
  EXPECT_EQ(view.pressed, CPoint(2600, -1350));
  view.ScrollToShow({9000, -4000, 9100, -4100});
  EXPECT_GT(view.GetScrollPosition().x, 2500);

  BeamDocument beam;
  {
    CPopupFrame input;
    input.Create(frame, {&beam, [] { return std::make_unique<BeamForm>(); }});
    input.ActivateFrame();
    Driver form(*input.GetActiveView());
    form.Type(101, "Ridge\t");
    EXPECT_EQ(beam.name, "Ridge");
    EXPECT_EQ(form.FindClipped(), std::vector<std::string>());
    ScriptedUser answers{Answer::No};  // the last view of the beam asks whether to save
    input.CloseWindow();
    EXPECT_FALSE(input.IsWindowVisible());
  }
  EXPECT_TRUE(beam.GetViews().empty());
}

TEST_F(MiniProgramTest, AFormLeavesRoomForTheDrawingAndMayOutliveItsFrame) {
  BeamDocument beam;
  {
    CFrameWnd frame;
    frame.LoadFrame(0);
    CSplitterWnd& panes = CSplitterWnd::CreateStatic(frame, 2, 1);
    panes.SetView(0, 0, std::make_unique<BeamForm>(), &beam);
    const CView& drawing = panes.SetView(1, 0, std::make_unique<BeamDrawing>(), &beam);
    frame.InitialUpdateFrame();
    Driver(frame).Settle();
    const double form = panes.GetView(0, 0)->GetClientRect().Height();
    frame.SetNormalRect({0, 0, 900, 900});
    Driver(frame).Settle();
    EXPECT_NEAR(panes.GetView(0, 0)->GetClientRect().Height(), form, 2);
    EXPECT_GT(drawing.GetClientRect().Height(), 450);  // the screen is 600 high, including the title bar
    panes.SetView(0, 0, std::make_unique<BeamWords>(), &beam);
  }
  Driver(GetMain()).Settle();  // the form is deleted only now
  EXPECT_TRUE(beam.GetViews().empty());
}

// Objects for later deletion are deleted in the order in which they were added. A view that is still
// running a handler may also need its document.
TEST_F(MiniProgramTest, DelayedDeletionsKeepTheirOrder) {
  struct Mortal : CObject {
    Mortal(std::string& deaths, char name) : deaths(deaths), name(name) {}
    ~Mortal() override { deaths += name; }
    std::string& deaths;
    char name;
  };
  std::string deaths;
  Driver user(GetMain());
  GetMain().Post([&] {
    DeleteLater(std::make_unique<Mortal>(deaths, 'a'));
    GetMain().Post([&] { DeleteLater(std::make_unique<Mortal>(deaths, 'b')); });
    user.Settle();
  });
  user.Settle().Settle();
  EXPECT_EQ(deaths, "ab");
}

// A closed window must not update commands either, even if its deletion is delayed, because its widgets are gone.
TEST_F(MiniProgramTest, AClosedChildUpdatesNoCommands) {
  Driver user(GetMain());
  user.Choose(ID_FILE_NEW);
  bool updated = false;
  GetMain().Post([&] {
    DeleteLater(std::make_unique<CObject>());
    GetMain().Post([&] { Driver(*GetMain().MDIGetActive()).CloseTab(); });
    user.Settle().Settle();
    UpdateCommandsNow();
    updated = true;
  });
  user.Settle().Settle();
  EXPECT_TRUE(updated);
  EXPECT_EQ(GetMain().MDIGetActive(), nullptr);
}

}  // namespace
