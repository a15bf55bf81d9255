#include "shell/frame/MenuTree.h"

#include "resources/Text.h"

namespace {

using F = MenuFacts;
constexpr auto Popup = MenuRow::Popup;
constexpr auto Command = MenuRow::Command;
constexpr auto Separator = MenuRow::Separator;

constexpr MenuRow kMenu[] = {
    {0, Popup, Text::FileMenu},  // File
    {1, Command, 32801},
    {1, Command, 32782},
    {1, Command, 32783},
    {1, Command, 32911, &F::severalAccounts},
    {1, Command, 32785},
    {1, Separator},
    {1, Command, 32779},
    {1, Popup, Text::KeystrokeSettingTitle},  // Keystroke Setting
    {2, Command, 32855, &F::hk},
    {2, Command, 32856, &F::global},
    {1, Popup, Text::LanguageOption},  // Language
    {2, Command, 32794},
    {2, Command, 32797},
    {2, Command, 32798},
    {1, Separator},
    {1, Command, 32857},
    {1, Command, 32781},
    {1, Command, 32780},
    {1, Command, 32813, nullptr, &F::layoutLock},
    {1, Command, 32784},
    {1, Command, 32800},

    {0, Popup, Text::HkExchangeMenu, &F::hk, &F::hkOnScreen},  // HK Exchange
    {1, Popup, Text::PlaceOrderMenu},                          // Place Order
    {2, Command, 32771},
    {2, Command, 32846},
    {2, Command, 32893},
    {2, Command, 32931, &F::highestLevel},
    {2, Command, 32932, &F::highestLevel},
    {2, Command, 32934, &F::highestLevel},
    {2, Command, 32935, &F::highestLevel},
    {2, Command, 32943, &F::highestLevel},
    {2, Command, 32956, &F::highestLevel},
    {2, Command, 32790},
    {2, Command, 32791},
    {1, Popup, Text::PlaceGreyOrderMenu},  // Place Grey Order
    {2, Command, 32906},
    {2, Command, 32907},
    {2, Command, 32944},
    {2, Command, 32916},
    {1, Popup, Text::PlaceSpecialOrderMenu},  // Place Special Order
    {2, Command, 32891},
    {2, Command, 32892},
    {2, Command, 32902},
    {1, Popup, Text::PriceQuoteMenu},  // Price Quote
    {2, Command, 32773},
    {2, Command, 32811, &F::highestLevel},
    {2, Command, 32909, &F::oddLots},
    {2, Command, 32882},
    {2, Command, 32885},
    {2, Command, 32881},
    {1, Popup, Text::PriceAlertMenu},  // Price Alert
    {2, Command, 32815},
    {2, Command, 32818},
    {1, Separator},
    {1, Command, 32772},
    {1, Command, 32774},
    {1, Command, 32775},
    {1, Separator},
    {1, Command, 32792},
    {1, Separator},
    {1, Command, 32777},
    {1, Command, 32802},
    {1, Separator},
    {1, Command, 32914},
    {1, Command, 32913},

    {0, Popup, Text::GlobalExchangeMenu, &F::global, &F::globalOnScreen},  // Global Exchange
    {1, Popup, Text::PlaceOrderMenu},                                      // Place Order
    {2, Command, 32822},
    {2, Command, 32955, &F::highestLevel},
    {2, Command, 32841},
    {2, Command, 32843},
    {1, Popup, Text::PlaceSpecialOrderMenu},  // Place Special Order
    {2, Command, 32947},
    {2, Command, 32948},
    {2, Command, 32957},
    {1, Popup, Text::PlaceFractionalShareOrderMenu, &F::fractionalShares},  // Place Fractional Share Order
    {2, Command, 32953},
    {2, Command, 32951},
    {1, Popup, Text::PlaceOptionsOrderMenu, &F::options},  // Place Options Order
    {2, Command, 32890},
    {2, Command, 32884},
    {2, Command, 32889},
    {1, Popup, Text::PriceQuoteTitle},  // Price Quote
    {2, Command, 32919},
    {2, Command, 32833},
    {1, Popup, Text::PriceAlertMenu},  // Price Alert
    {2, Command, 32942},
    {2, Command, 32941},
    {1, Separator},
    {1, Command, 32827},
    {1, Command, 32825},
    {1, Command, 32826},
    {1, Command, 32829},
    {1, Separator},
    {1, Command, 32922},
    {1, Separator},
    {1, Command, 32831},
    {1, Command, 32832},
    {1, Separator},
    {1, Command, 32925},
    {1, Command, 32924},
    {1, Separator},
    {1, Command, 32918},

    {0, Popup, Text::OthersMenu},       // Others
    {1, Popup, Text::NorlaNoticeMenu},  // notices
    {2, Command, 32803},
    {2, Command, 32880},
    {1, Popup, Text::ResearchReportMenu},  // Research Report
    {2, Command, 32862},
    {2, Command, 32806},
    {1, Popup, Text::MarketInformationMenu},  // Market Information
    {2, Command, 32869},
    {2, Command, 32870},
    {2, Command, 32871},
    {1, Separator},
    {1, Command, 32887},
    {1, Command, 32915},
    {1, Separator},
    {1, Command, 32837},

    {0, Popup, Text::WindowMenu},  // Window
    {1, Command, 57650},
    {1, Command, 57651},
    {1, Command, 57649},

    {0, Popup, Text::HelpMenu},  // Help
    {1, Command, 32850},
    {1, Command, 32866},
    {1, Command, 32929},
    {1, Command, 32930},
    {1, Separator},
    {1, Command, 57664},
};

}  // namespace

std::span<const MenuRow> mainMenu() { return kMenu; }
