#include "ui/widgets/PriceLabel.h"

constexpr Color kUnaffordable = Color::Hex(0xFFA697), kNight = Color::Hex(0x1B2154);

void PriceLabel::Show(std::string_view text, bool affordable) {
  number->SetText(text);
  number->SetColor(affordable ? color : kUnaffordable);
  affordable ? number->SetRing(ring, ringColor) : number->SetRing(4, kNight);
}
