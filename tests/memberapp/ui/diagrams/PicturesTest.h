#pragma once
// Shows members of either country in a running Membrix, with sizes in feet,
// inches and pounds, and reads their pictures.
#include <cmath>

#include "common/ui/Drawing.h"
#include "memberapp/ui/app/WSTextFrame.h"
#include "memberapp/ui/diagrams/WSOutputDiagramView.h"
#include "tests/memberapp/ui/MembrixTest.h"

class PicturesTest : public MembrixCountryTest {
 protected:
  using Type = WMemberLoadType;
  struct Product {
    const char *material, *species, *grade;
    float b, d;  // width and depth in inches, or in Canada millimetres
    int plies = 1;
  };

  static float Feet(float feet) { return ToInternalLength(feet, Imperial, Scale::Foot); }
  static float Inches(float inches) { return Feet(inches / 12); }

  WMember& Begin(Usage usage, const Product& us, const Product& canada, std::vector<float> feet,
                 SupportType on = SupportType::OtherNonWood, Cantilevers cantilevers = Cantilevers::None) {
    WSMemberDoc& document = usage == Usage::Column || usage == Usage::WallStud ? NewColumn() : NewBeam();
    document.GetContent().SelectMemberByUsage(usage);
    document.GetDocumentSettings().analysis.ManualSelfWeight = true;
    WMember& member = Member();
    member.SetUsage(usage);
    const Product& product = IsUSA() ? us : canada;
    EXPECT_TRUE(member.SetMaterial(product.material) && member.SetSpecies(product.species) &&
                member.SetGrade(product.grade) && member.SetWidth(product.b, SizeForm::Actual) &&
                member.SetDepth(product.d, SizeForm::Actual));
    member.data.width = {product.b, product.b};
    member.data.depth = {product.d, product.d};
    member.data.plies = {product.plies, product.plies};
    member.data.builtUpFastener = product.plies > 1 ? BuiltUpFastener::Nailed : BuiltUpFastener::NoPlies;
    member.data.spanType = SpanType::Design;
    PerSupport places{};
    std::ranges::transform(feet, places.begin() + 1, Feet);
    member.BuildSupportList(places, static_cast<int>(feet.size()), cantilevers);
    member.CreateSupportingMembers();
    for (const auto& support : member.data.supportingMembers) StandOn(*support, on);
    return member;
  }
  static void StandOn(WSupportingMember& support, SupportType type) {
    support.SetSupportType(type);
    if (support.IsDesignableSupport()) support.SetDefaultMaterial(WSupportingMember::GetDatabaseType(type));
    support.SetBearingLength(Inches(3.5f));
  }

  WLoad& Add(Type type, WDistribution kind, float magnitude, float feet = 0) {
    WLoad& load = *Member().AddLoad(std::make_unique<WLoad>(WLoadOrigin::Entered));
    load.SetName("Load" + std::to_string(Member().data.loads.GetSize()));
    load.SetMemberLoadType(type);
    load.SetDistribution(kind);
    load.SetMagnitudes(magnitude);
    load.SetStart(Feet(feet));
    return load;
  }
  static float Plf(float plf) { return ToInternalForcePerLength(plf, Imperial, Scale::Pound, Scale::Foot); }
  void Uniform(Type type, float plf) { Add(type, WDistribution::Line, Plf(plf)).SetFullLength(true); }
  void Partial(Type type, float from, float to, float startPlf, float endPlf) {
    WLoad& load = Add(type, WDistribution::Line, 0, from);
    load.SetEnd(Feet(to));
    load.SetMagnitudes(Plf(startPlf), Plf(endPlf));
  }
  WLoad& Point(Type type, float pounds, float feet) {
    return Add(type, WDistribution::Point, ToInternalForce(pounds, Imperial, Scale::Pound), feet);
  }
  WLoad& Axial(Type type, float pounds) {
    WLoad& load = Point(type, pounds, 0);
    load.SetOrientation(WLoadOrientation::Axial);
    return load;
  }

  WMember& Beam(std::vector<float> feet, SupportType on = SupportType::OtherNonWood, Cantilevers cantilevers = {}) {
    return Begin(Usage::Beam, {"Lumber-soft", "D.Fir-L", "No.2", 3.5f, 11.25f},
                 {"Lumber-soft", "D.Fir-L", "No.1/No.2", 89, 286}, std::move(feet), on, cantilevers);
  }

  WSPictureView& Picture(int hint) {
    Doc().UpdateAllViews(nullptr, hint);
    return dynamic_cast<WSPictureView&>(Doc().GetFrame()->GetPicturePane());
  }
  WSPictureView& RunAndShowDiagrams() {
    Window().Run([&] {
      Doc().ContentChanged(nullptr, MemberHint::MemberReplaced);
      Doc().RunQuietly();
      Doc().ShowResultFrame(ResultFile::DiagramData);
    });
    if (!Doc().GetResults().diagrams) throw SuiteError("the Run left no diagrams");
    return dynamic_cast<WSPictureView&>(ActiveView());
  }
  Driver Bar() { return Window().In(*Doc().FindResultFrame(ResultFile::DiagramData)->GetBar()); }

  static Drawing Record(const WSPictureView& view, CSize size = {1000, 760}, double dpi = 96) {
    CRecordingDC dc(size, dpi);
    view.LayOut(dc, {CPoint(), size}).Paint(dc);
    return dc.items;
  }
  static std::string TextsOf(const Drawing& drawing) {
    std::string texts = "\n";
    for (const DrawnItem& item : drawing)
      if (item.kind == DrawnItem::Kind::Text) texts += item.text + "\n";
    return texts;
  }
};

#define EXPECT_LABEL(texts, label) \
  EXPECT_NE((texts).find("\n" + std::string(label) + "\n"), std::string::npos) << (texts)
