/*
 * Shows a newly found part beside the worn one and carries out the player's choice to keep or
 * discard it. SetupData fills both cards from the pending part; a press goes through Choose, which
 * may ask about a loss of power first, and then through Send. The screen doesn't move on by itself
 * after sending: DoUpdate notices that the pending part has changed and then shows the next one or
 * closes.
 */
#include "features/mine/MinecavesOpenUIView.h"

#include "engine/base/Time.h"
#include "features/mine/MineRequests.h"
#include "features/souls/Souls.h"
#include "foundation/config/TreasureMine.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Lookup.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"

COMPONENT_SOURCE(MinecavesInfoAttrItem)
COMPONENT_SOURCE(MinecavesInfo)
SCREEN_SOURCE(MinecavesOpenUI)

namespace {

using AttributeMarker = MinecavesInfoAttrItem::Marker;

// In seconds of game time.
constexpr double kPauseBetweenChoices = 0.5;
constexpr uint32_t kStrongerColor = 0xA3DB54, kWeakerColor = 0xD05E48;

const char* ArrowSprite(bool pointsUp) {
  return pointsUp ? "newalert_icon_arrowheadup" : "newalert_icon_arrowheaddown";
}

// Attributes are matched by type and not by position. If the old part has 40 of a type and the new
// one 55, the marker is Up; a type that the old part lacks is New.
AttributeMarker CompareAttribute(const TreasureData::TreasureAttribute& attribute,
                                 const Mine::Part& replaced) {
  if (!replaced) return AttributeMarker::New;
  auto old =
      FirstWith(&TreasureData::TreasureAttribute::AType, attribute.AType, replaced->Attribute);
  if (!old) return AttributeMarker::New;
  if (old->Value == attribute.Value) return AttributeMarker::None;
  return old->Value < attribute.Value ? AttributeMarker::Up : AttributeMarker::Down;
}

}  // namespace

void MinecavesInfoAttrItem::SetData(const TreasureData::TreasureAttribute& attribute,
                                    Marker marker) {
  Show(Souls::AttributeName(attribute.AType), Mine::AttributeValueText(attribute), true, marker);
}

void MinecavesInfoAttrItem::SetLocked(int32_t unlockLevel) {
  Show(Localize("Common/random_attribute"), Localize("Mine/unlock_level", unlockLevel), false,
       Marker::None);
}

void MinecavesInfoAttrItem::SetEmpty() {
  Show(Localize("Mine/no_attribute"), "", false, Marker::None);
}

void MinecavesInfoAttrItem::Show(const std::string& name, const std::string& value, bool isOpen,
                                 Marker marker) {
  node->SetActive(true);
  txtName->SetText(name);
  txtName->SetColor(GetValue<Color>(isOpen ? "color_0" : "color_2"));
  // An attribute line without a value, as SetEmpty makes it, shows only its name.
  txtAttr->node->SetActive(!value.empty());
  txtAttr->SetText(value);
  txtAttr->SetColor(GetValue<Color>(isOpen ? "color_0" : "color_1"));
  // One image serves both directions; the sprite set next decides which way it points.
  imgUp->node->SetActive(marker == Marker::Up || marker == Marker::Down);
  imgUp->SetSprite(ArrowSprite(marker == Marker::Up));
  imgNew->SetActive(marker == Marker::New);
}

void MinecavesInfo::SetData(TreasureData::TreasurePart& part, bool showsMarkers,
                            const Mine::Part& replaced) {
  ShowFilled(true);
  // The shine is an optional node, so cards without it are possible.
  if (shine) shine->SetActive(part.BattleValue > 0);
  Mine::ShowPartIcon(part, Icon, IconBg);
  LvText->SetText(Utils::LevelText(part.Level));
  partName->SetText(Mine::SlotName(part.ConfigId));
  itemName->SetText(Mine::PartName(part));
  QualityText->SetText(Localize("Common/as_tag", Souls::QualityName(part.Quality)));
  for (Text* text : {itemName.Get(), QualityText.Get()}) Souls::PaintByQuality(text, part.Quality);

  auto& slot = part.GetConfig();
  // The layout sets the number of rows. With two attributes, four unlock levels and five rows,
  // rows 0 and 1 show attributes, rows 2 and 3 show the levels at those same indexes, and row 4 is
  // hidden.
  for (size_t i = 0; i < attributeLabels->Children().size(); ++i) {
    auto* row = attributeLabels->Children()[i]->Get<MinecavesInfoAttrItem>();
    if (i < part.Attribute.size()) {
      auto& attribute = *part.Attribute[i];
      row->SetData(attribute,
                   showsMarkers ? CompareAttribute(attribute, replaced) : AttributeMarker::None);
    } else if (slot && i < slot->UnlockLevel.size()) {
      row->SetLocked(slot->UnlockLevel[i]);
    } else {
      row->node->SetActive(false);
    }
  }
}

void MinecavesInfo::SetEmpty() {
  ShowFilled(false);
  IconBg->SetSprite("bg_border_00");
  // Each row is switched on again by this, including those that SetData had hidden.
  for (Node* row : attributeLabels->Children()) row->Get<MinecavesInfoAttrItem>()->SetEmpty();
}

void MinecavesInfo::ShowFilled(bool isFilled) {
  EmptyText->SetActive(!isFilled);
  for (Node* each : {Icon->node, LvText->node, partName->node, itemName->node, QualityText->node,
                     PowerObject.Get()})
    each->SetActive(isFilled);
}

void MinecavesOpenUIView::OnStart() {
  btnCommit->OnClick([this] { Choose(Choice::Keep); });
  btnSell->OnClick([this] { Choose(Choice::Discard); });
  SetupData();
}

// The commands name no part, so the screen follows whatever changes the pending one.
void MinecavesOpenUIView::DoUpdate() {
  // Runs on each update, so the usual case, an unchanged part, ends here.
  if (!newData || newData == Mine::PendingPart()) return;
  // The pending part is another object but still counts as the one shown. Only the pointer is
  // renewed; the cards and an open question stay.
  if (Mine::IsPending(newData)) {
    newData = Mine::PendingPart();
    return;
  }
  // The question was about the part that has just gone, and its answer must not reach the next
  // one.
  CloseWarning();
  if (AutoSell) {
    SetupData();
  } else {
    Close();
  }
}

void MinecavesOpenUIView::SetupData() {
  newData = Mine::PendingPart();
  // With nothing left to decide, `newData` is null and DoUpdate does nothing until the screen is
  // gone.
  if (!newData) return Close();
  auto oldData = Mine::Owned().GetReplacedPart(newData);
  if (oldData) {
    oldCard->SetData(*oldData);
  } else {
    oldCard->SetEmpty();
  }
  // Without an old part every attribute is marked as new.
  newCard->SetData(*newData, true, oldData);
  // Discarding is offered only when a worn part would be replaced; for a free place, keeping is
  // the only choice.
  btnSell->node->SetActive(bool(oldData));
  ShowPower(newData->BattleValue);

  // BattleValue is treated as the change in power. At exactly 0 against a worn part the advice is
  // to discard.
  bool isWorthKeeping = !oldData || newData->BattleValue > 0;
  Advise(btnCommit, isWorthKeeping);
  Advise(btnSell, !isWorthKeeping);
}

void MinecavesOpenUIView::ShowPower(int64_t change) {
  power->SetActive(change != 0);
  txtPower->SetText((change > 0 ? "+" : "") + Utils::NumberToString(change));
  txtPower->SetColor(Color::Hex(change > 0 ? kStrongerColor : kWeakerColor));
  imgUp->SetSprite(ArrowSprite(change > 0));
}

void MinecavesOpenUIView::Advise(Button* button, bool isAdvised) {
  button->node->Get<Image>()->SetSprite(isAdvised ? "button_primary" : "button_quiet");
  button->node->GetInChildren<Text>()->SetColor(GetValue<Color>(isAdvised ? "onGold" : "onQuiet"));
  if (isAdvised) button->node->SetLast();  // as for a found piece of equipment
}

void MinecavesOpenUIView::Choose(Choice choice) {
  // A quick second press could otherwise decide the next part unseen, because Keep and Discard
  // don't say which part they mean.
  if (Time::Game() < nextPressTime || MineRequests::Instance().IsWaiting()) return;
  nextPressTime = Time::Game() + kPauseBetweenChoices;
  bool keeps = choice == Choice::Keep;
  // At -120 keeping loses power, at +120 discarding does, and at 0 neither does, so no question is
  // asked.
  bool losesPower = keeps ? newData->BattleValue < 0 : newData->BattleValue > 0;
  if (!losesPower) return Send(choice);
  // The reference is kept so that DoUpdate and OnHide can close the question.
  warning = AskUnlessSilenced({.saveKey = keeps ? kBeforeKeeping : kBeforeDiscarding,
                               .content = Localize("Common/power_loss_des"),
                               .asker = this,
                               .onConfirm = WhileOpen([=, this] { Send(choice); })});
}

void MinecavesOpenUIView::Send(Choice choice) {
  // The question may have stood open for a while, so the part is checked again before a command
  // goes out.
  if (!Mine::IsPending(newData)) return;
  if (choice == Choice::Keep) {
    MineRequests::Instance().Keep();
  } else {
    MineRequests::Instance().Discard();
  }
}

void MinecavesOpenUIView::CloseWarning() {
  if (warning) UIManager::Instance().Close(warning.Get());
}
