#include "engine/data/Collation.h"

#include <unicode/coll.h>

#include <memory>

namespace engine {

bool SortsBefore(std::string_view first, std::string_view second) {
  UErrorCode status = U_ZERO_ERROR;
  // A machine without a language would sort by bytes.
  const icu::Locale& own = icu::Locale::getDefault();
  static const std::unique_ptr<const icu::Collator> collator(
      icu::Collator::createInstance(icu::Locale(own.getLanguage(), own.getCountry()), status));
  return collator ? collator->compareUTF8(first, second, status) == UCOL_LESS : first < second;
}

}  // namespace engine
