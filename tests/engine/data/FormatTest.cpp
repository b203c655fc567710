/*
 * Covers writing values into texts, numbers by culture, strict parsing, URL escaping and rounding.
 * Faulty patterns throw, whereas parsers answer with an empty optional.
 */
#include <gtest/gtest.h>

#include <climits>

#include "engine/data/Format.h"

namespace engine {
namespace {

TEST(FormatTest, PutsValuesIntoATextAndRefusesFaultyOnes) {
  EXPECT_EQ(Format("{0:00}:{1:00}", 51, 4), "51:04");
  // Doubled braces stand for one, so "{{{2}}}" is a brace, the third value and a brace.
  EXPECT_EQ(Format("{1} {0}{0} {{{2}}}", std::string("b"), "a", true), "a bb {True}");
  std::vector<std::string> fields{"x", "y"};
  EXPECT_EQ(Format("{1}{0}", std::vector<FormatValue>(fields.begin(), fields.end())), "yx");
  // Only one value is passed, so "{1}" points past the end. The others have broken braces, no
  // proper index or a format that is refused.
  for (const char* faulty : {"{0", "0}", "{}", "{x}", "{-1}", "{1}", "{0:Q}", "{0:N1}"})
    EXPECT_THROW(Format(faulty, 1), DataError) << faulty;
}

TEST(FormatTest, WritesPlainNumbersWithTheFewestDigits) {
  // Just enough digits are written to read the same value back. The float 4.99 must be treated as
  // a float, since widened to double it would need many more, and negative zero loses its sign.
  const std::pair<FormatValue, const char*> kNumbers[] = {{4.99f, "4.99"},
                                                          {0.1 + 0.2, "0.30000000000000004"},
                                                          {100000.0f, "100000"},
                                                          {-0.0, "0"},
                                                          {1e20, "1E+20"}};
  for (const auto& [number, text] : kNumbers) EXPECT_EQ(Format("{0}", number), text);
}

TEST(FormatTest, FollowsTheLanguagesWayOfWritingNumbers) {
  // As a double 2.675 lies slightly below that value, yet it has to become 2.68, so halves are
  // judged by the decimal digits. 999.995 carries into a new group, and -0.4 becomes 0 without a
  // minus.
  const std::tuple<double, int, const char*> kNumbers[] = {
      {-1234, 0, "-1,234"}, {2.675, 2, "2.68"}, {999.995, 2, "1,000.00"}, {0.5, 0, "1"}, {-0.4, 0, "0"}};
  for (const auto& [number, decimals, text] : kNumbers)
    EXPECT_EQ(FormatNumber(number, decimals, "en-US"), text);

  // The French separator is a no-break space, and Mexican Spanish differs from that of Spain.
  const std::pair<const char*, const char*> kCultures[] = {{"es-ES", "1.234,50"},
                                                           {"fr-FR", "1\u00A0234,50"},
                                                           {"de-DE", "1.234,50"},
                                                           {"es-MX", "1,234.50"},
                                                           {"pt-BR", "1.234,50"}};
  for (auto [name, text] : kCultures) EXPECT_EQ(FormatNumber(1234.5, 2, name), text) << name;
}

TEST(FormatTest, ReadsValuesFromTexts) {
  EXPECT_EQ(ParseBool(" TRUE "), true);
  EXPECT_EQ(ParseBool("False"), false);
  EXPECT_EQ(ParseBool("1"), std::nullopt);
  EXPECT_EQ(ParseInt(" +42\n"), 42);
  EXPECT_EQ(ParseInt("-42"), -42);
  EXPECT_EQ(ParseInt64("639331812000000000"), 639331812000000000);
  // White space around a number is allowed, but not two signs, separators or trailing letters.
  // 2147483648 is one more than an int can hold.
  for (const char* wrong : {"", " ", "+-1", "1.5", "1,000", "2147483648", "12a"})
    EXPECT_FALSE(ParseInt(wrong)) << wrong;
  EXPECT_EQ(ParseFloat("4.99"), 4.99f);
  EXPECT_EQ(ParseFloat("-1.5e3"), -1500);
  for (const char* wrong : {"", "4,99", "nan", "inf", "1e999", "x"}) EXPECT_FALSE(ParseFloat(wrong)) << wrong;
}

TEST(FormatTest, EscapesAddresses) {
  std::string text = "Production/a b+c~é.json";
  // The two differ only in the space, which is "+" in a form and "%20" in an address. Hex digits
  // are lower case.
  EXPECT_EQ(EscapeForm(text), "Production%2fa+b%2bc~%c3%a9.json");
  EXPECT_EQ(EscapeUrl(text), "Production%2fa%20b%2bc~%c3%a9.json");
  EXPECT_EQ(UnescapeUrl(EscapeUrl(text)), text);
  // A percent sign without two hex digits behind it stays as it is, and so does "+".
  EXPECT_EQ(UnescapeUrl("100%+%4"), "100%+%4");
}

TEST(FormatTest, RoundsHalvesToTheEvenNeighbour) {
  // 12.5 goes down to 12 and 13.5 up to 14, unlike FormatNumber, which turns 0.5 into 1.
  const std::pair<double, int> kNumbers[] = {{12.5, 12}, {13.5, 14}, {-0.5, 0},
                                             {-1.5, -2}, {2.51, 3},  {-2.4, -2}};
  for (auto [value, rounded] : kNumbers) EXPECT_EQ(RoundToEven(value), rounded) << value;
}

}  // namespace
}  // namespace engine
