#pragma once

#include "engine/scene/Context.h"
#include "game/rules/EntryRules.h"

namespace Game {

// Who may enter a tournament or a championship, in words.
class EntryTermsContext : public Context {
public:
    Property<std::string> CogMin, CogMax, CarRarity, PartRarity;
    Property<bool> IsCoupe, IsSedan, IsCrossover, IsSuv, IsAll, ShowCog;
    Property<bool> PartsAll, ShowPartsRarity, ShowPartsBrands, BrandDovava, BrandZivevu, BrandVovaz;
    void ShowTerms(const EntryRules& rules);
    TYPE_OF(EntryTermsContext, Context)
};

}  // namespace Game
