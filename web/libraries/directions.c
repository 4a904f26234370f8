// Stands for parts of ICU that the directions of letters name, but that the game never reaches.
#include <uchar.h>
#include <unicode/ubidi.h>
#include <unicode/ustring.h>

int32_t u_strlen(const UChar* text) {
  int32_t length = 0;
  while (text[length]) ++length;
  return length;
}
int32_t ubidi_writeReordered(UBiDi* text, UChar* to, int32_t size, uint16_t options,
                             UErrorCode* error) {
  return 0;
}
