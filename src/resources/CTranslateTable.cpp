#include "resources/CTranslateTable.h"

#include "resources/TextData.h"

namespace {

// The strings point into the program's constant data: nothing is copied at start-up.
QString constant(std::u16string_view text) {
  return QString::fromRawData(reinterpret_cast<const QChar*>(text.data()), qsizetype(text.size()));
}

template <typename Map, typename Key>
const QString& lookUp(const Map& map, const Key& key, int language, const QString& otherwise) {
  if (language < 0 || language > 3) return otherwise;
  const auto found = map.find(key);
  return found == map.end() ? otherwise : found->second.text[language % 3];
}

}  // namespace

CTranslateTable::CTranslateTable(const QString& hotline) {
  LoadTexts();
  LoadErrorTexts();
  fillIn(hotline);
}

const QString& CTranslateTable::GetText(unsigned id, int language) const {
  return lookUp(texts_, id, language, defaultText_);
}

const QString& CTranslateTable::GetErrorText(const QString& code, int language) const {
  return lookUp(errorTexts_, code, language, emptyText_);
}

void CTranslateTable::AddText(unsigned id, const QString& english, const QString& traditional,
                              const QString& simplified) {
  texts_[id] = {{english, traditional, simplified}};
}

void CTranslateTable::AddErrorText(const QString& code, const QString& english, const QString& traditional,
                                   const QString& simplified) {
  errorTexts_[code] = {{english, traditional, simplified}};
}

void CTranslateTable::LoadTexts() {
  texts_.reserve(kTextRows.size());
  for (const auto& [id, text] : kTextRows) AddText(id, constant(text[0]), constant(text[1]), constant(text[2]));
}

void CTranslateTable::LoadErrorTexts() {
  errorTexts_.reserve(kErrorTextRows.size());
  for (const auto& [code, text] : kErrorTextRows)
    AddErrorText(constant(code), constant(text[0]), constant(text[1]), constant(text[2]));
}

void CTranslateTable::fillIn(const QString& hotline) {
  const QString mark = QStringLiteral("{hotline}");
  for (auto& [id, item] : texts_)
    for (QString& text : item.text)
      if (text.contains(mark)) text.replace(mark, hotline);
}
