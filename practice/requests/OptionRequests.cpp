// Option contracts, found step by step: the underlying share, when they run out, calls or puts, the strike.
#include "practice/PracticeMarket.h"
#include "practice/requests/Tables.h"

using namespace Qt::StringLiterals;

namespace {

// Calls `take` for each contract that fits what the client has chosen so far.
template <class Take>
void forEachContract(Request& request, Take take) {
  const auto fits = [&](const char* attribute, const QString& value) {
    const QString wanted = request.text(attribute);
    return wanted.isEmpty() || wanted == value;
  };
  for (const Instrument& instrument : request.market.instruments.all()) {
    const Instrument::Option& option = instrument.option;
    if (instrument.isOption() && !request.market.hasRunOut(instrument) && fits("Exchange", instrument.exchange) &&
        fits("MaturityDate", Calendar::text(option.maturity)) && fits("PutOrCall", option.isCall ? u"C"_s : u"P"_s) &&
        fits("StrikePrice", QString::number(toDouble(option.strike), 'f', 2))) {
      take(instrument);
    }
  }
}

// Lists each different value that is left to choose from.
template <class Describe>
QString choices(Request& request, Describe describe) {
  QStringList rows;
  forEachContract(request, [&](const Instrument& contract) {
    if (contract.option.underlying != request.text("UnderlyingSymbol")) return;
    const QString row = describe(XmlElement("ROW"), contract.option).text();
    if (!rows.contains(row)) rows.append(row);
  });
  return request.rows(rows);
}

QString listUnderlyings(Request& request) {
  const QString beginning = request.text("UnderlyingSymbol");
  QStringList rows;
  forEachContract(request, [&](const Instrument& contract) {
    if (!contract.option.underlying.startsWith(beginning, Qt::CaseInsensitive)) return;
    const QString row = XmlElement("ROW")
                            .attr("UnderlyingSymbol", contract.option.underlying)
                            .attr("UnderlyingName", contract.option.underlyingName)
                            .text();
    if (!rows.contains(row)) rows.append(row);
  });
  return request.rows(rows);
}

QString listMaturities(Request& request) {
  return choices(request, [](XmlElement row, const Instrument::Option& option) {
    return row.attr("MaturityDate", Calendar::text(option.maturity.startOfDay()));
  });
}

QString listPutOrCall(Request& request) {
  return choices(request, [](XmlElement row, const Instrument::Option& option) {
    return row.attr("PutOrCall", option.isCall ? "C" : "P");
  });
}

QString listStrikes(Request& request) {
  return choices(request, [](XmlElement row, const Instrument::Option& option) {
    return row.attr("StrikePrice", toText(option.strike));
  });
}

QString contractOf(Request& request) {
  const Instrument* found = nullptr;
  forEachContract(request, [&](const Instrument& contract) {
    if (contract.option.underlying == request.text("UnderlyingSymbol")) found = &contract;
  });
  XmlElement answer = request.answer();
  if (found) {
    found->describe(answer);
  } else {
    answer.attr("Symbol", "").attr("Exchange", request.text("Exchange"));
  }
  return answer.text();
}

constexpr RequestRow kOptionRows[] = {
    {"SYMBOLOPTIONS_LISTSEARCH", listUnderlyings},    {"SYMBOLOPTIONS_LISTBYMATURITYDATE", listMaturities},
    {"SYMBOLOPTIONS_LISTBYPUTORCALL", listPutOrCall}, {"SYMBOLOPTIONS_LISTBYSTRIKEPRICE", listStrikes},
    {"SYMBOLOPTIONS_LISTSINGLE", contractOf},
};

}  // namespace

std::span<const RequestRow> optionRequests() { return kOptionRows; }
